import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { hub } from '../../../hub.ts';
import type { Board, Tile } from '../../../table/board/Board.ts';
import { setAsideTiles } from '../../../table/board/changes.ts';
import { mahjongSteps } from '../../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../../table/client/mjClientBase.ts';
import { extendStep, type Steps } from '../../../table/client/steps.ts';
import { showMeld } from '../../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { withoutTile } from '../../../table/rules/hand.ts';
import { crazySteps } from '../crazy.ts';
import { closeEffects } from '../end.ts';
import type { bountyData } from './bountyData.ts';
import { type bounty, requests } from './messages.ts';

type Message<Id> = MessageOf<typeof bounty, Id>;
type Client = mjClientBase & { data: bountyData };

/** `rewardState` in message 317 after a win. */
const WON_STATE = 2;
const PLANT_CODE = 266;
/** If all of these are offered (planting a flag, passing, a kong), the time limit is shorter: this many seconds. */
const [SHORT_OFFER, SHORT_TIME] = [[PLANT_CODE, Opt_Enum_MJ.OPT_GUO, Opt_Enum_MJ.OPT_BGANG], 8];

const { 312: _, 315: __, ...commonSteps } = crazySteps;

export const bountySteps: Steps<Client> = {
  ...commonSteps,
  [PLANT_CODE]: { change: setAsideTiles(), play: showMeld(PLANT_CODE), holdSeconds: 2, isOptimistic: true },
  300: {
    ...extendStep(crazySteps[300], restore),
    change: (board, message: Message<300>) => {
      crazySteps[300]!.change!(board, message);
      for (const [seat, { paival }] of message.cqDataArr1.entries()) addMissingFlags(board, seat, paival);
    },
  },
  // The first bounty is revealed in the same place as this announcement, so wait until the text has disappeared.
  301: {
    play: async (client, message, isCurrent) => {
      await crazySteps[301]!.play!(client, message, isCurrent);
      await client.gameDesk.wait(1.6);
    },
  },
  309: extendStep(crazySteps[309], endReveal),
  [Hall.coinsPaid.id]: extendStep(crazySteps[Hall.coinsPaid.id], endReveal),
  317: { play: revealBounties, holdSeconds: ({ rewardState }: Message<317>) => (rewardState === WON_STATE ? 6 : 4) },
  318: { play: showPlantedFlag, holdSeconds: 6 },
  398: extendStep(crazySteps[398], ({ data }, { ewPaiNum }: Message<398>) => Object.assign(data, { ewPaiNum })),
  500: extendStep(mahjongSteps[500], ({ data }, { optArr }: Message<500>) => {
    if (SHORT_OFFER.every((code) => optArr.some(({ operCode }) => operCode === code))) data.currThinkTime = SHORT_TIME;
  }),
};

function endReveal(): void {
  hub.uiManager.getUiFrm('uigamexsPai', (form) => form.hideHuShowXSpai());
}

/** Adds planted flags to the tiles set aside, unless the restored table already contains them. */
function addMissingFlags(board: Board, seat: number, flags: readonly number[]): void {
  const { rows } = board.seats[seat]!;
  const existing = (rows.flowers ?? []).map(({ value }) => value);
  const missing = existing.reduce<readonly number[]>((remaining, value) => withoutTile(remaining, value), flags);
  if (missing.length) rows.flowers = [...(rows.flowers ?? []), ...missing.map((value): Tile => ({ value, flag: 0 }))];
}

function restore({ data }: Client, { zhanqiArr, rewardPaiDataArr, ewPaiNum }: Message<300>): void {
  const flagTimes = zhanqiArr.map(({ totalBei }) => totalBei);
  Object.assign(data, { zhanqiInfo: zhanqiArr, flagTimes, xuanshangl_pai: rewardPaiDataArr, ewPaiNum });
  if (!rewardPaiDataArr.length) return;
  hub.uiManager.getUiFrm('uigamexsPai', (form) => {
    form.show();
    form.showXsPai_rec();
  });
}

const sendShown = (client: Client, id: keyof typeof requests) =>
  client.sendGameRequest(id, requests[id], { siteId: globalData.mySite });

async function revealBounties(client: Client, { rewardState, rewardPaiDataArr: tiles }: Message<317>): Promise<void> {
  const { data } = client;
  const isWon = rewardState === WON_STATE;
  if (isWon) closeEffects();
  data.xuanshangl_pai.push(...tiles);
  if (isWon) data.ewPaiNum = tiles.length;
  if (tiles.length) {
    const form = await hub.uiManager.getUiFrmPromise('uigamexsPai');
    form?.show();
    await form?.showXspai(isWon, tiles);
  }
  sendShown(client, 317);
}

async function showPlantedFlag(client: Client, message: Message<318>): Promise<void> {
  const { data } = client;
  data.zhanqiInfo = message.zhanqiArr;
  const form = await hub.uiManager.getUiFrmPromise('uigamexskwxuserflg');
  form?.show();
  await form?.show_data(message);
  data.flagTimes = message.zhanqiArr.map(({ totalBei }) => totalBei);
  client.align();
  sendShown(client, 318);
}
