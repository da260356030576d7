import { hub } from '../../hub.ts';
import { mahjongSteps } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, perHand, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Steps } from '../../table/client/steps.ts';
import { beginAndTell } from '../../table/client/turns.ts';
import type { TileReveal } from '../../table/families/tileReveal.ts';
import { mahjong } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { openWinners, showWins } from '../../table/shows/showWins.ts';
import { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** The red dragon is wild, and may be discarded all the same. */
export const ZHONG = 5;

export class hzmjData extends perHand({ currSuanfen398: null as Message<398> | null }, mjDataBase) {
  override readonly wild = [ZHONG];
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  override bigHuType = new Set(['四红中', '天胡', '地胡']);

  /** Each red dragon that somebody has discarded doubles his win. */
  override seatMarks(seat: Seat): SeatMarks {
    const thrown = this.board.seats[seat]?.discards.filter(({ value }) => value === ZHONG).length ?? 0;
    return thrown ? { badges: [{ words: `×${2 ** thrown}`, color: 'gold' }] } : {};
  }
}

const steps: Steps<mjClientBase> = {
  30: { play: beginAndTell, hold: 0 },
  // The discards say it already.
  300: {},
  301: { play: drawBirds, hold: 5, ack: 301 },
  304: { play: callOut, hold: 1, ack: 304, ackAfter: 1 },
  305: {},
  306: {},
  322: { change: openWinners, play: showWins, hold: 30 },
  398: {
    play: ({ data }, record: Message<398>) => Object.assign(data, { currSuanfen302: record, currSuanfen398: record }),
    hold: 0,
  },
  501: { ...mahjongSteps[501], hold: 0.5, ackAfter: 0.5 },
};

async function drawBirds(
  _client: mjClientBase,
  { niaodata, zhongniaodata }: Message<301>,
  still = () => true,
): Promise<void> {
  if (!niaodata.length) return;
  const form = (await hub.uiManager.getUiFrmPromise('uigamehzmjmaima')) as unknown as TileReveal;
  if (!still()) return;
  form.show();
  const hits = zhongniaodata.flatMap(({ niaoValue }) => niaoValue);
  await form.reveal(niaodata.map(({ value }) => ({ value, isHit: hits.includes(value) })));
}

async function callOut(_client: mjClientBase, { huname }: Message<304>, still = () => true): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
  if (!still()) return;
  form?.show();
  await form?.showHuType({ extradata: huname.join() });
}

export default mahjong({
  messages,
  data: hzmjData,
  steps,
  arrivals: { [Opt_Enum_MJ.Gold_Score]: () => false },
  details: 'uiGamehzmjResult',
});
