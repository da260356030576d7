import { globalData } from '../../core/state/GlobalData.ts';
import type { HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { handOf } from '../../table/board/Board.ts';
import { tileOf } from '../../table/board/changes.ts';
import { showPoints, showScoresOnly } from '../../table/client/end.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { restoreTable } from '../../table/client/restore.ts';
import type { TileReveal } from '../../table/families/tileReveal.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { WindowsOf } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { splitOpenedTiles } from './changes.ts';
import { messages } from './messages.ts';
import { endQuestions } from './questions.ts';
import { SOUND } from './sounds.ts';

type Revealed = Parameters<TileReveal['reveal']>[0];

/** Windows that show tiles turned up from the wall: after a kong, or the last one. */
export const OPENED_TILE_WINDOWS = ['uihunancsgk', 'uihunancshdly'] as const;
/** If `pao_user` in `BIRDS` is above this, the winning tile wasn't another player's discard. */
const MAX_DISCARDER = 4;
/** Number of parts in a score: for the win, the raise, and the birds (bonus tiles). */
const SCORE_PARTS = 3;
/** Tips by the type in `NO_WIN_REASON`. */
const TIP_TEXTS: Record<number, string | undefined> = { 1: '小胡仅边、卡、吊张可胡点炮！' };
/** Flag of a wild tile. */
const WILD_FLAG = 1;

/** Converts a turned-up tile for the window that shows it. */
const openedTile = ({ paiVal: value, paiflg }: { paiVal: number; paiflg: number }, isHit = false) => ({
  value,
  isHit,
  mark: paiflg === WILD_FLAG ? ('lai' as const) : undefined,
});

async function revealTiles(windowName: WindowsOf<TileReveal>, tiles: Revealed): Promise<void> {
  const form = await openForm(windowName);
  await form?.reveal(tiles);
}

const rollDice = async (points: readonly number[]) => hub.uiManager.get_loaded_ui('UiGameMain')?.roll(points);

/** Shows next to each player how much their birds (bonus tiles) multiply the win. The number counts up. */
async function showHitMultipliers(hitCounts: readonly number[], isCurrent: () => boolean): Promise<void> {
  if (!hitCounts.some((hits) => hits > 0)) return;
  const form = await hub.uiManager.getUiFrmPromise('uihunancsfirstzhuoniao');
  await form?.count(hitCounts);

  // At the table, the multipliers disappear with the payments, which replays show in another way.
  if (globalData.IsReplaying && isCurrent()) hideWindows('uihunancsfirstzhuoniao');
}

/** Handles `PATTERN_NAMES`: announces the patterns of the hands. */
export async function announcePatterns(
  _client: mjClientBase,
  { huname: namesBySeat }: Pick<MessageOf<typeof messages.PATTERN_NAMES>, 'huname'>,
): Promise<void> {
  const form = await openForm('uigamegoldscore');

  const hasOtherWinners = namesBySeat.filter(Boolean).length > 1;
  for (const [site, names] of namesBySeat.entries()) {
    // Each pattern is announced alone. The window expects a text for every seat, separated by commas.
    for (const name of names.split(' ').filter(Boolean)) {
      const texts = namesBySeat.map((_names, seat) => (seat === site ? name : ''));
      await form?.showHuType({ extradata: texts.join(), hasOtherWinners });
    }
  }

  form?.hide();
}

/** Handles `EARLY_WIN`: shows a hand that has won before the first discard. */
export async function showOpeningWin(
  client: mjClientBase,
  message: MessageOf<typeof messages.EARLY_WIN>,
  isCurrent = () => true,
): Promise<void> {
  const { site, touz0, touz1, extradata: patternNames, PlayerNum: hitCounts } = message;
  endQuestions(client);

  client.gameDesk.layDown(site);
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(mjTools.site_2_index(site), Opt_Enum_MJ.LIANG_DAO);
  await announcePatterns(client, { huname: patternNames.split(',') });

  // The dice decide which players are hit by birds (bonus tiles).
  if (isCurrent()) await rollDice([touz0, touz1]);
  if (isCurrent()) await showHitMultipliers(hitCounts, isCurrent);
}

/**
 * Handles `EARLY_WIN_HIDDEN`: the shown hand is hidden again, so the values of other players' tiles are cleared. In
 * replays, all hands stay open.
 */
export function hideHand({ board }: mjClientBase, { pSite }: MessageOf<typeof messages.EARLY_WIN_HIDDEN>): void {
  if (pSite === globalData.mySite || globalData.IsReplaying) return;
  for (const tile of handOf(board.seats[pSite]!)) tile.value = 0;
}

/**
 * Handles `OPENED_TILES`: rolls the dice, and then shows all tiles at once that were turned up from the wall after a
 * kong.
 */
export async function showOpenedTiles(
  client: mjClientBase,
  message: MessageOf<typeof messages.OPENED_TILES>,
  isCurrent = () => true,
): Promise<void> {
  endQuestions(client);

  const { Val: hits, ishaidi: isLastTile } = message;
  const { tiles, dice } = splitOpenedTiles(message);

  // Wait until the announcement of the kong has disappeared: the dice roll in the same place.
  await client.gameDesk.wait(0.5);
  await rollDice(dice);

  if (!isCurrent()) return;
  if (!tiles.length) return hub.UiToast.showToast('余牌不足，无杠牌！');

  if (isLastTile) {
    const lastTiles = tiles.map(({ paiVal }) => ({ value: paiVal }));
    return revealTiles('uihunancshdly', lastTiles);
  }

  hub.AudioHelper.Self?.playClip(SOUND.boxIn);
  const openedTiles = tiles.map((tile, index) => openedTile(tile, !!hits[index]));
  await revealTiles('uihunancsgk', openedTiles);
}

/** Handles `OPENED_TILES_REFUSED`: hides the tiles that were turned up from the wall. */
export function closeOpenedTiles(): void {
  if (hub.uiManager.getUIVisible('uihunancsgk')) hub.AudioHelper.Self?.playClip(SOUND.boxOut);
  hideWindows(...OPENED_TILE_WINDOWS);
}

/**
 * Handles `BIRDS`: shows the birds (bonus tiles drawn after a win). For a winner, only the birds that hit their own
 * seat are marked; for the other players, all birds that hit a seat.
 */
export async function showBirds(
  _client: mjClientBase,
  message: MessageOf<typeof messages.BIRDS>,
  isCurrent = () => true,
): Promise<void> {
  const { finalNiaoArr: birds, finalNiaoDataArr: birdsBySeat, pao_user, paoniaoData } = message;
  if (!birds.length) return;

  const ownBirds = birdsBySeat[mjTools.ownerSite];
  const allHits = birdsBySeat.flatMap(({ zhongniaoVal: hits }) => hits);
  const hasWon = !!ownBirds?.huflag;
  const markedHits = hasWon ? ownBirds.zhongniaoVal : allHits;
  const shownBirds = birds.map(({ val }) => ({ value: val, isHit: markedHits.includes(val) }));
  await revealTiles('uihunancszhuoniao', shownBirds);
  if (!isCurrent()) return;

  // The message contains two numbers of hits for each player: for a self-drawn win, and for a win on a discard.
  const isSelfDrawn = pao_user > MAX_DISCARDER;
  const hitCounts = paoniaoData.map(({ zhaniao, paozhaniao }) => (isSelfDrawn ? zhaniao : paozhaniao));
  await showHitMultipliers(hitCounts, isCurrent);
}

/** Handles `coinsPaid`: shows the payments next to the multipliers, which then disappear. */
export async function showPayments(client: mjClientBase, scores: HandScores): Promise<void> {
  await showScoresOnly(client, scores);
  hideWindows('uihunancsfirstzhuoniao');
}

/**
 * Handles `OPT_RESULT`: shows the parts of the scores, in place of the multipliers. For a win before the first discard,
 * the message omits the raise, so a zero is inserted.
 */
export function showScoreParts(client: mjClientBase, message: MessageOf<typeof messages.OPT_RESULT>): void {
  hideWindows('uihunancsfirstzhuoniao');

  const isOpeningWin = message.isQh >= 0;
  const omittedParts = isOpeningWin ? [0] : [];

  const fendArr = message.fendArr.map(({ fendArr: sentParts }) => {
    const [winScore = 0, ...otherParts] = sentParts;
    return { fennumber: SCORE_PARTS, fendArr: [winScore, ...omittedParts, ...otherParts] };
  });

  showPoints(client, { ...message, fendArr });
}

/** Handles `NO_WIN_REASON`: explains why the player can't win on a discard. */
export function explainNoWin(_client: mjClientBase, { type }: MessageOf<typeof messages.NO_WIN_REASON>): void {
  const tip = TIP_TEXTS[type];
  if (tip) showRuleTip(0, tip);
}

/**
 * Handles `OPT_RECONECT`: restores the table. If tiles that were turned up after a kong can still be claimed, shows
 * them again. If a player has won on one of them, the others lie next to it.
 */
export function restore(client: mjClientBase, message: MessageOf<typeof messages.OPT_RECONECT>): void {
  const { operCode, pSite, operPaiArr } = message;
  const wereTilesOpenedLast = operCode === messages.OPENED_TILES;
  if (!wereTilesOpenedLast) {
    restoreTable(client, message);
    const otherTiles = operPaiArr.slice(1).map(tileOf);
    if (operCode === messages.OPT_HU && otherTiles.length) client.board.seats[pSite]!.rows.beside = otherTiles;
    return;
  }

  // The list of these tiles ends with two dice, which don't belong on the table.
  const { tiles } = splitOpenedTiles({ paiArr: operPaiArr, ishaidi: 0 });
  restoreTable(client, { ...message, operPaiArr: tiles });

  const canBeClaimed = client.board.latest !== null;
  if (!canBeClaimed || !tiles.length) return;

  const openedTiles = tiles.map((tile) => openedTile(tile));
  void revealTiles('uihunancsgk', openedTiles);
}
