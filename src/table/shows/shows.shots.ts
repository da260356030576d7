/*
 * Builds scenes that put windows into a fixed state, one async function for each key of `shots`. A
 * scene first shows the example table or enters the hall, and then opens its form. Replaced
 * service answers are set on the shared `hub` before the call that is meant to use them, and stay
 * there afterwards.
 */
import { enterHall } from '../../demo/enterHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { handOf } from '../board/Board.ts';
import { tiles } from '../board/notation.ts';
import { createExampleBoard, showBoard } from '../exampleTable.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { CAMERA_MOVES } from './cameraMoves.ts';
import type { uigamejackpot } from './jackpot/uigamejackpot.ts';

const WON = '234678条 345万 3345筒 5筒';

/** Plays a camera move over a winning hand at the example table. */
const filmHand =
  (site: number, move = 'camera_move_on_lookRightRotateToTop') =>
  async () => {
    const board = createExampleBoard();
    const seat = board.seats[site]!;
    // Site 0 keeps its number of tiles, other sites get one more: 13 tiles become 14, which is all
    // of `WON`.
    const won = tiles(WON).slice(0, handOf(seat).length + (site ? 1 : 0));

    // No handlers are registered for the camera's events here, so nothing lays the hand down
    // during the move. The tiles have to face up from the start.
    seat.hand = won.map((tile) => ({ ...tile, facing: 'up' as const }));
    // `splice(-1)` cuts off the last tile and returns it in an array: of 14 tiles, 13 stay and 5筒
    // is the drawn one.
    seat.drawn = seat.hand.splice(-1);
    await showBoard(board);
    setSession({ deskPlayers: [] });

    const form = await hub.uiManager.getUiFrmPromise('uiGameCameraShow');
    form!.playAni(site, null, move);
  };

const JACKPOT = {
  reward_type: 3,
  reward_pool_gold: [2000, 5000, 12_500, 50_000],
  prop_num: 28_750,
  question_type: 2,
  question_value: 130,
};

/** Opens the jackpot's window over the example table. */
const openJackpot = async (): Promise<uigamejackpot> => {
  await showBoard(createExampleBoard());
  const form = await hub.uiManager.getUiFrmPromise('uigamejackpot');
  form!.show();
  return form!;
};

/**
 * Opens the red envelope game with its three cards. `remain_count` is how many hands are left to play before the player
 * may turn over a card.
 */
const openEnvelopes = (remain_count: number) => async () => {
  await enterHall();
  const gifts = [331, 332, 333].map((gift_id) => ({ gift_id }));
  const act_data = JSON.stringify({ reward_list: [{ gifts }], step: 0, remain_count });
  hub.activityService.getActiveDetail = async () => ({ ret: 1, act_id: 1, act_type: 70, act_data });
  hub.activityService.getActiveReward = async () => ({ ret: 1, err_id: 0, reward: [{ prop_id: 2, prop_num: 50_000 }] });
  showForm('UiActGameHongbao', { act_id: 1 });
};

const bigWin = async () => {
  const board = createExampleBoard();
  Object.assign(board.seats[0]!, {
    melds: [
      { code: Opt_Enum_MJ.OPT_PENG, tiles: tiles('111条') },
      { code: Opt_Enum_MJ.OPT_AGANG, tiles: tiles('9999条').map((tile, at) => ({ ...tile, flag: at < 3 ? 10 : 0 })) },
    ],
    hand: tiles('2345678条'),
    drawn: tiles('8条'),
  });
  await showBoard(board);

  const form = await hub.uiManager.getUiFrmPromise('uigameBigHu');
  // The text ends with a space, which `scoringItems` removes before it splits the rest into five
  // items.
  form!.show({ huname: '清一色', extra_data: '清一色 自摸 杠上开花 暗杠x1 门前清 ' });
};

/**
 * The last two scenes pick their move by its place in `CAMERA_MOVES`, so reordering the entries
 * there changes what they film. An index past the end gives undefined, which selects the default
 * move.
 */
export const shots = {
  bigWin,
  jackpotGame: async () => (await openJackpot()).setData(JACKPOT),
  jackpotIcon: async () => {
    const form = await openJackpot();
    setSession({ entergame: { room_id: 1011 } });
    hub.deskManager.checkBlessingBigReward = async () => ({
      room_list: [{ room_id: 1, reward_pool_gold: [], complete_gold: 420, need_gold: 1000 }],
    });
    await form.updateprogress();
  },
  envelopesWait: openEnvelopes(2),
  envelopes: openEnvelopes(0),
  winCamera0: filmHand(0),
  winCamera1: filmHand(1),
  winCamera2: filmHand(2, 'riseAboveOpposite'),
  winCamera3: filmHand(3),
  winCameraDown: filmHand(0, 'camera_move2'),
  winCameraCentre: filmHand(2, Object.keys(CAMERA_MOVES)[1]),
  winCameraRow: filmHand(2, Object.keys(CAMERA_MOVES)[2]),
};
