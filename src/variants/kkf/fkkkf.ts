import { globalData } from '../../core/state/GlobalData.ts';
import { roomRow } from '../../services/rooms/roomRows.ts';
import { layDown, offerAnotherDesk, winAndLeave } from '../../table/blood/bloodSteps.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import { type Steps, withMore } from '../../table/client/steps.ts';
import { win } from '../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { kkfData } from './kkfData.ts';
import { fkkkf as messages } from './messages.ts';
import { kaikoufan, kkfSteps } from './table.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** The rule of a room by which winners leave and the others play on. */
const PLAYS_ON = 15;
const playsOn = () => (roomRow(globalData.goldSiteID)?.roomrule as number[] | undefined)?.[PLAYS_ON] === 1;

const PLACES = ['first', 'second', 'third'];
/** So many fans are a danger in themselves. */
const ALWAYS = 12;

class fkkkfData extends kkfData {
  protected override readonly minimum = 7;

  protected override isDangerous(seat: Seat): boolean {
    return this.userFanNum[seat]! >= ALWAYS || super.isDangerous(seat);
  }

  /** Who has won and left shows his place. */
  override seatMarks(seat: Seat): SeatMarks {
    const place = playsOn() ? this.huSites.indexOf(seat) : -1;
    return place < 0 ? super.seatMarks(seat) : { won: PLACES[place] };
  }
}

/** The places of those who have won before the line was cut. */
function restoreWinners(client: mjClientBase, { playerMic }: Message<300>): void {
  const { data, board } = client;
  const winners = [...playerMic.keys()].filter((site) => playerMic[site]);
  data.huSites = winners.sort((a, b) => playerMic[a]! - playerMic[b]!);
  for (const site of winners) layDown(board.seats[site]!, site === globalData.mySite);
  if (!winners.includes(globalData.mySite)) return;
  data.is_GoldFly = true;
  offerAnotherDesk(client, 0.5);
}

const steps: Steps<mjClientBase> = {
  ...kkfSteps,
  206: { ...mahjongSteps[206], play: (client, message) => (playsOn() ? winAndLeave : win)(client, message) },
  300: withMore(kkfSteps[300], restoreWinners),
  [Opt_Enum_MJ.Gold_Score]: { ...mahjongSteps[Opt_Enum_MJ.Gold_Score], hold: 2 },
};

/** The same for more: in some rooms three can win. */
export default kaikoufan({ messages, data: fkkkfData, steps });
