import { THINKING_TIMES } from '../../../core/constants/thinkingTimes.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { hub } from '../../../hub.ts';
import type { Board, Tile } from '../../../table/board/Board.ts';
import { setAsideTiles } from '../../../table/board/changes.ts';
import type { mjClientBase } from '../../../table/client/mjClientBase.ts';
import { defineSteps, extendChange, extendStep, type Steps } from '../../../table/client/steps.ts';
import { showMeld } from '../../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import type { MessageOf } from '../../../table/protocol/TableMessages.ts';
import { withoutTiles } from '../../../table/rules/hand.ts';
import { openForm, showAndSetUp } from '../../../ui/forms/showForm.ts';
import { crazySteps, doubleHand } from '../crazy.ts';
import { closeEffects } from '../end.ts';
import { crazy } from '../messages.ts';
import type { bountyData } from './bountyData.ts';
import { bounty } from './messages.ts';

type Client = mjClientBase & { data: bountyData };

/** `rewardState` in `BOUNTIES` after a win. */
const WON_STATE = 2;
/** If all of these operations are offered, the player has less time. */
const QUICK_OPERATIONS: readonly number[] = [bounty.CHAQI_PAI, Opt_Enum_MJ.OPT_GUO, Opt_Enum_MJ.OPT_BGANG];

/** This game doesn't have these two messages. */
const { [crazy.WIN_MULTIPLIERS]: _, [crazy.OPT_FAPAI_BUHUA]: __, ...commonSteps } = crazySteps;

export const bountySteps: Steps<Client> = defineSteps(bounty, {
  ...commonSteps,
  CHAQI_PAI: { change: setAsideTiles(), play: showMeld(bounty.CHAQI_PAI), holdSeconds: 2, isOptimistic: true },
  Reconect_SELF: extendChange(extendStep(crazySteps[bounty.Reconect_SELF], restoreBounties), restoreFlags),
  EQUAL_DICE: {
    play: async (client: Client) => {
      await doubleHand(client);
      // The first bounty tile is revealed where the announcement is, so wait until its text has disappeared.
      await client.gameDesk.wait(0.4);
    },
  },
  HORSES: extendStep(crazySteps[bounty.HORSES], endReveal),
  coinsPaid: extendStep(crazySteps[Hall.coinsPaid.id], endReveal),
  BOUNTIES: {
    play: revealBounties,
    holdSeconds: ({ rewardState }) => (rewardState === WON_STATE ? 6 : 4),
    ackId: bounty.BOUNTIES,
  },
  PLANTED_FLAG: { play: showPlantedFlag, holdSeconds: 6, ackId: bounty.PLANTED_FLAG },
  HAND_RECORD: extendStep(crazySteps[bounty.HAND_RECORD], storeAddedCount),
  OPT_OPERLIST: extendStep(crazySteps[bounty.OPT_OPERLIST], limitTimeForQuickOffer),
});

function limitTimeForQuickOffer({ data }: Client, { optArr }: MessageOf<typeof bounty.OPT_OPERLIST>): void {
  const offeredCodes = optArr.map(({ operCode }) => operCode);
  const isQuickOffer = QUICK_OPERATIONS.every((code) => offeredCodes.includes(code));
  if (isQuickOffer) data.currThinkTime = THINKING_TIMES.quickMove;
}

/** Stores how many of the bounty tiles were added by a win. */
function storeAddedCount({ data }: Client, { ewPaiNum }: MessageOf<typeof bounty.HAND_RECORD>): void {
  data.ewPaiNum = ewPaiNum;
}

function endReveal(): void {
  hub.uiManager.getUiFrm('uigamexsPai', (form) => form.hideHuShowXSpai());
}

/**
 * Adds the flags (special tiles) that the players have planted to the tiles they have set aside, unless the restored
 * table already contains them.
 */
function restoreFlags(board: Board, { cqDataArr1 }: MessageOf<typeof bounty.Reconect_SELF>): void {
  for (const [seat, { paival: flags }] of cqDataArr1.entries()) {
    const { rows } = board.seats[seat]!;
    const tilesAside = rows.flowers ?? [];

    // Flags can be equal, so each tile that is already there only stands for one of them.
    const flagsAside = tilesAside.map(({ value }) => value);
    const missingTiles = withoutTiles(flags, flagsAside).map((value): Tile => ({ value, flag: 0 }));
    if (missingTiles.length) rows.flowers = [...tilesAside, ...missingTiles];
  }
}

function restoreBounties(
  { data }: Client,
  { zhanqiArr, rewardPaiDataArr: bountyTiles, ewPaiNum }: MessageOf<typeof bounty.Reconect_SELF>,
): void {
  data.zhanqiInfo = zhanqiArr;
  data.xuanshangl_pai = bountyTiles;
  data.ewPaiNum = ewPaiNum;
  if (!bountyTiles.length) return;

  showAndSetUp('uigamexsPai', (form) => form.showXsPai_rec());
}

/** Reveals new bounty tiles: those at the beginning of the hand, or additional ones after a win. */
async function revealBounties(
  { data }: Client,
  { rewardState, rewardPaiDataArr: newTiles }: MessageOf<typeof bounty.BOUNTIES>,
): Promise<void> {
  const isWon = rewardState === WON_STATE;
  if (isWon) {
    closeEffects();
    data.ewPaiNum = newTiles.length;
  }
  if (!newTiles.length) return;

  // If the table is restored meanwhile, it gets another list, which already contains these tiles.
  const { xuanshangl_pai: bounties } = data;
  const form = await openForm('uigamexsPai');
  await form?.showXspai(isWon, newTiles);
  bounties.push(...newTiles);
  form?.showXsPai_rec();
}

async function showPlantedFlag({ data }: Client, message: MessageOf<typeof bounty.PLANTED_FLAG>): Promise<void> {
  // The animation raises the multiplier of the player step by step.
  const form = await openForm('uigamexskwxuserflg');
  await form?.show_data(message);
  data.zhanqiInfo = message.zhanqiArr;
}
