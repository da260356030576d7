import { globalData } from '../../core/state/GlobalData.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { optionsOf } from '../../services/rooms/roomOptions.ts';
import { showScoresOnly } from '../../table/client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { isWatching, type mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { defineSteps, type Steps, storeInData } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDiscard } from '../../table/client/turns.ts';
import type { GameDesk } from '../../table/desk/GameDesk.ts';
import { handRecordFields, recordSteps } from '../../table/families/handRecord.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { messages } from './messages.ts';

/** The red dragon, which is wild but may still be discarded. */
export const ZHONG = 5;

/** Flag of a bird (bonus tile) that is a wild tile. */
const WILD_FLAG = 1;
/** Storage key that is set once the player has been told what discarding a red dragon does. */
const TIP_KEY = 'hongzhongMJ';

const isInTournament = () => globalData.matchID > 0;

export class hzmjData extends withPerHandFields(handRecordFields, mjDataBase) {
  override readonly wild = [ZHONG];
  override hava_dachulztip = false;
  override gameConfig = { JianziHu: '见字胡', Tingcount: 30 };
  override bigHuType = new Set(['四红中', '天胡', '地胡']);
  /** Short name of the game, which is part of the names of its windows. */
  readonly key: 'hzmj' | 'fkhzmj' = 'hzmj';
  /** The rules of the room. They apply to all its hands. */
  wanfaVal: readonly number[] = [];

  /** Number of red dragons that a seat has discarded; 0 in tournaments, where they don't count. */
  private countDiscardedDragons(seat: Seat): number {
    if (isInTournament()) return 0;

    const { seats } = this.board;
    const unclaimedTiles = seats[seat]?.discards ?? [];

    // A discarded dragon still counts if another player has claimed it for a meld.
    const otherSeats = seats.filter((_tiles, site) => site !== seat);
    const otherMelds = otherSeats.flatMap(({ melds }) => melds);
    const meldTiles = otherMelds.flatMap(({ tiles }) => tiles);
    const claimedTiles = meldTiles.filter(({ owner }) => owner === seat);

    const discardedTiles = [...unclaimedTiles, ...claimedTiles];
    return discardedTiles.filter(({ value }) => value === ZHONG).length;
  }

  /** Returns the current multiplier for a win of this seat. */
  multiplierOf(seat: Seat): number {
    return 2 ** this.countDiscardedDragons(seat);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const multiplier = this.multiplierOf(seat);
    return {
      badges: multiplier > 1 ? [{ words: `×${multiplier}`, color: 'gold' }] : [],
      glows: this.countDiscardedDragons(seat) > 0,
    };
  }
}

/** Whether a tip for this seat is shown to the player. Tips are never shown in tournaments or to spectators. */
export const receivesTips = (site: Seat): boolean => site === globalData.mySite && !isInTournament() && !isWatching();

/** Delay of a tip, in seconds. It leaves the banker time to read the notice to begin the hand. */
const TIP_DELAY = 1.6;

/**
 * Shows a tip after `TIP_DELAY`. `onShown` records that it was shown; a player who leaves earlier sees it another time.
 */
export const showTipLater = ({ gameDesk }: mjClientBase, text: string, onShown: () => void): void =>
  gameDesk.scheduleOnce(() => {
    showRuleTip(0, text);
    onShown();
  }, TIP_DELAY);

export const redSteps: Steps<mjClientBase> = defineSteps(messages, {
  ...recordSteps,
  OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
  OPT_CHU_PAI: { ...mahjongSteps[messages.OPT_CHU_PAI], play: discardWithLightning },
  // Ignored, because the board already shows how many red dragons each player has discarded.
  Reconect_SELF: {},
  BIRDS: { play: showBirds, holdSeconds: 5, ackId: messages.BIRDS },
  // Acknowledged early, so that the server continues. The birds (bonus tiles) still wait until all winners' patterns
  // have been announced.
  PATTERN_NAMES: { play: announcePatterns, holdSeconds: 5, ackId: messages.PATTERN_NAMES, ackAfter: 1 },
  ROOM_RULES: storeInData<hzmjData, MessageOf<typeof messages.ROOM_RULES>>(({ wanfaVal }) => ({ wanfaVal })),
  RED_DRAGON_TIP: {
    play: (client, { site }) => {
      if (!receivesTips(site) || storage.get(TIP_KEY)) return;
      showTipLater(client, '打出红中，赢分翻倍！', () => storage.set(TIP_KEY, 'true'));
    },
    holdSeconds: 0,
  },
  WIN_ANIMATION: winsStep,
  // Acknowledged early, so that the server continues. Its next messages still wait until the player has seen the hands.
  OPT_DAOPAI: { ...mahjongSteps[messages.OPT_DAOPAI], ackAfter: 0.5 },
  coinsPaid: { play: showScoresOnly, holdSeconds: 0 },
});

/** Shows a discard. Outside tournaments, lightning strikes a red dragon. */
async function discardWithLightning(
  client: mjClientBase,
  message: MessageOf<typeof messages.OPT_CHU_PAI>,
): Promise<void> {
  await handleDiscard(client, message);
  const isRedDragon = message.paiArr[0]!.paiVal === ZHONG;
  if (isRedDragon && !isInTournament()) (client.gameDesk as GameDesk).lights.playDiscardEffect(message.pSite);
}

/** Returns the name of the window that shows the birds (bonus tiles). A single bird has a window of its own. */
function birdWindowOf({ key, wanfaVal }: hzmjData) {
  const hasSingleBird = !isInTournament() && optionsOf(4127, wanfaVal).fourBirds === 0;
  return hasSingleBird ? (`uigame${key}yiniaoquanzhong` as const) : (`uigame${key}maima` as const);
}

/** Shows the birds: bonus tiles that are drawn after a win, and that raise it if they count for the winner. */
async function showBirds(
  { data }: mjClientBase,
  { niaodata: birds, zhongniaodata: birdsBySeat }: MessageOf<typeof messages.BIRDS>,
  isCurrent = () => true,
): Promise<void> {
  if (!birds.length) return;

  const form = await hub.uiManager.getUiFrmPromise(birdWindowOf(data as hzmjData));
  if (!form || !isCurrent()) return;

  // If there are several winners, the birds that count for the last one are marked.
  const hits = birdsBySeat.findLast(({ niaoValue }) => niaoValue.length)?.niaoValue ?? [];
  const shownBirds = birds.map(({ value, flag }) => ({
    value,
    isHit: hits.includes(value),
    mark: flag === WILD_FLAG ? ('lai' as const) : undefined,
  }));

  form.show();
  await form.reveal(shownBirds);
}

async function announcePatterns(
  _client: mjClientBase,
  { huname }: MessageOf<typeof messages.PATTERN_NAMES>,
  isCurrent = () => true,
): Promise<void> {
  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
  if (!form || !isCurrent()) return;

  form.show();
  const isSameOpening = form.trackOpening();
  await form.showHuType({ extradata: huname.join() });
  // Closes the window to make room for the birds (bonus tiles), unless it has been opened again to show the amounts
  // won.
  if (isSameOpening()) form.hide();
}

/** Defines a table where red dragons are wild. By default, it has the steps of the game without flowers. */
export const redDragonTable = (options: MahjongOptions) =>
  mahjongTable({ steps: redSteps, arrivals: queuedScoreHandlers, ...options });

export default redDragonTable({
  messages,
  data: hzmjData,
  replaces: { uiGameting: 'uiGamehzmjting' },
  details: 'uiGamehzmjResult',
  tiles: 112,
});
