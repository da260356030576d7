import { DESK_SITE } from '../../core/constants/DESK_SITE.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandResult, HandScores } from '../../core/wire/hall/coinRooms.ts';
import { withTimeout } from '../../engine/withTimeout.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { huntOutcome } from '../coins/hunt.ts';
import { mjTools } from '../mjTools.ts';
import { closeProfile } from '../players/playerProfile.ts';
import { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import type { MjSoundBase } from './MjSoundBase.ts';
import { clientMessager } from './messager.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { offerCoins } from './seatStates.ts';
import { hideDetails } from './showDetails.ts';
import { hideSideWindows } from './start.ts';
import { endTurns } from './turns.ts';

const HAND_DRAWN = 1;
/** A view number that no seat has, so that a sign appears in the middle of the screen. */
const MIDDLE_VIEW = 5;
/**
 * Maximum waiting time, in milliseconds. The settlement waits until the payments have been shown, and a payment until
 * the previous winners have been announced.
 */
const ANIMATION_TIMEOUT = 8000;

/** Handles `OPT_DAOPAI`: lays down all hands. */
export async function layDownHands(client: mjClientBase, message: MessageOf<typeof common.OPT_DAOPAI>): Promise<void> {
  const { board } = client;
  endTurns(client);
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();
  // The open lists of results don't include the finished hand yet, so close them.
  hideWindows('uiGameGoldRecord', 'uibfgamerecord');

  const showLastPayment = () => {
    if (client.board !== board) return;
    const { data } = client;
    data.areHandsOpen = true;
    if (data.currSuanfen13009) void showScores(client, data.currSuanfen13009);
  };

  await client.gameDesk.play_Leftpai(message, showLastPayment);
  // The hand isn't marked as finished for a player who only watches, or if the next hand has already begun on a slow
  // device.
  if (!isWatching() && client.board === board) globalData.deskStateType = DeskState.over;
}

/** Handles `PIAOFEN`: the names of the patterns in the winners' hands. */
export function storeWinNames({ data }: mjClientBase, names: MessageOf<typeof common.PIAOFEN>): void {
  data.currSuanfen302 = names;
  storeWinners(data);
  for (const { pSite, strContent } of names.scoreArr) {
    (globalData.gameSound as MjSoundBase | undefined)?.playHutypeSound(pSite, strContent);
  }
}

interface SeatText {
  pSite: Seat;
  strContent: string;
}

/**
 * Converts pattern names from other messages into the form of `PIAOFEN`, the message that names the winners' patterns.
 */
export function toWinNames(
  { currZhuangSite: zhuangSite }: mjDataBase,
  texts: readonly SeatText[],
): MessageOf<typeof common.PIAOFEN> {
  const scoreArr = texts.map((text) => ({ ...text, fennumber: 0, fenArr: [] }));
  return { zhuangSite, playerNum: scoreArr.length, scoreArr, showtime: 0 };
}

export function storeResultTexts(data: mjDataBase, texts: readonly SeatText[]): void {
  data.currSuanfen302 = toWinNames(data, texts);
}

/**
 * Like `storeResultTexts`, but also stores who has won. For messages in which only the winners' hands have named
 * patterns.
 */
export function storeWinnerTexts(data: mjDataBase, texts: readonly SeatText[]): void {
  storeResultTexts(data, texts);
  storeWinners(data);
}

/**
 * Stores the players with a named pattern as winners, because after a reconnect nothing else shows who has won.
 * Patterns come before the colon; the text after it may also describe players who haven't won.
 */
export function storeWinners(data: mjDataBase): void {
  for (const { pSite, strContent } of data.currSuanfen302?.scoreArr ?? []) {
    const patterns = strContent.split(':')[0]!.trim();
    const isNewWinner = patterns !== '' && !data.huSites.includes(pSite);
    if (isNewWinner) data.huSites.push(pSite);
  }
}

/** Handles `Opt_END`: announces a draw before the settlement covers it. */
export function handleHandEnd(
  client: Pick<mjClientBase, 'seen'>,
  { overtype }: MessageOf<typeof common.Opt_END>,
): void {
  if (overtype === HAND_DRAWN) client.seen = Promise.all([client.seen, announceDraw()]).then(() => {});
}

/** How long the sign for a drawn hand is shown, in seconds. */
const DRAW_SIGN_SECONDS = 3.6;

export async function announceDraw(): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.desk_drawn);
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(MIDDLE_VIEW, 'liuju', DRAW_SIGN_SECONDS);
}

/** Handles `coinsPaid`: shows how many coins the players win or lose. */
export function showScores(client: mjClientBase, scores: HandScores): Promise<void> {
  client.seen = animateScores(client, scores);
  return client.seen;
}

/** Waits for an animation, but not forever, because a window that is closed halfway never reports its end. */
const waitForAnimation = (animation: Promise<void>) => withTimeout(animation, ANIMATION_TIMEOUT).catch(() => {});

async function animateScores(client: mjClientBase, scores: HandScores): Promise<void> {
  closeProfile();
  hub.uiManager.HideFrm('uiGameUserCharm');

  const isHandOver = scores.is_over === 1;
  for (const player of scores.players) {
    if (player.is_over === 1 && player.user_id === globalData.myUid) client.data.is_GoldFly = true;
    if (player.is_kick === 1 && !isHandOver) handleBroke(client, player.user_id);
  }

  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
  // The server may send the next payment while several winners are still being announced, so wait for that announcement
  // to end.
  const previousAnnouncement = waitForAnimation(client.winsAnnounced);
  let isCurrent = () => false;

  client.winsAnnounced = previousAnnouncement.then(async () => {
    form?.show();
    isCurrent = form?.trackOpening() ?? isCurrent;
    await form?.showHuType(scores);
  });

  await client.winsAnnounced;
  await form?.showScore(scores, isCurrent);

  const brokePlayers = scores.players.filter(({ is_kick }) => is_kick === 1);
  if (brokePlayers.length) showOutOfCoins(brokePlayers.map(({ user_id }) => mjTools.getUidToSiteInGame(user_id)));
}

function showOutOfCoins(sites: Seat[]): void {
  for (const site of sites) hub.uiManager.get_loaded_ui('UiGameUser')?.showBroke(site, true);
  hub.uiManager.getUiFrm('uiGameGoldFlyAni', (animation) => {
    animation.show();
    for (const site of sites) animation.show_Ani(site, true);
  });
}

/** Like `showScores`, for hands whose patterns another message has already named. */
export const showScoresOnly = (client: mjClientBase, scores: HandScores): Promise<void> =>
  showScores(client, { ...scores, extradata: '' });

/**
 * Called when a player has run out of coins. Offers some to the player on this device; for another player, shows that
 * they are buying some.
 */
function handleBroke({ data, gameDesk }: mjClientBase, uid: number): void {
  data.is_GoldFlyArr.push(uid);
  gameDesk.scheduleOnce(() => {
    if (uid === globalData.myUid) return void offerCoins();
    if (!data.is_GoldFlyArr.includes(uid)) return;
    hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(mjTools.getUidToSiteInGame(uid), 0));
  }, data.brokeDelay);
}

/** Points are sent in hundredths. */
const POINT_SCALE = 100;

type Points = MessageOf<typeof common.OPT_RESULT>;

/** Handles `OPT_RESULT`: shows how the hand has changed the points. */
export function showPoints(
  { data }: mjClientBase,
  { scoreArr, showtime, fendArr = [] }: Pick<Points, 'scoreArr' | 'showtime'> & Partial<Points>,
): void {
  const scores = scoreArr.map((score) => ({
    ...score,
    fen: score.fen / POINT_SCALE,
    change: score.change / POINT_SCALE,
  }));

  for (const { pSite, fen } of scores) {
    const player = globalData.deskPlayers.find(({ site }) => site === pSite);
    if (player) player.score = fen;
  }

  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  const changes = scores.map((score, index) => ({
    ...score,
    parts: describeScoreParts(data.partNames, fendArr[index]?.fendArr ?? []),
  }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(changes, showtime));
}

/** Returns texts such as "胡分:2". Parts without points are left out. */
function describeScoreParts(partNames: readonly string[], sentPoints: readonly number[]): string[] {
  const texts: string[] = [];
  for (const [index, name] of partNames.entries()) {
    const points = sentPoints[index];
    if (points) texts.push(`${name}:${points / POINT_SCALE}`);
  }
  return texts;
}

/**
 * Waits until the payments of the finished hand have been shown. Returns false if by then the next hand has begun or a
 * player has left.
 */
export async function waitForPayments({ seen }: Pick<mjClientBase, 'seen'>): Promise<boolean> {
  globalData.deskStateType = DeskState.over;
  await waitForAnimation(seen);
  return globalData.deskStateType === DeskState.over;
}

/**
 * Handles `coinHandSettled`: opens the settlement after the payments and the celebration of a great hand, even if the
 * server doesn't wait for them.
 */
export async function openSettlement(client: mjClientBase, result: HandResult): Promise<void> {
  hideSideWindows();
  // Closes the list of payments. The player can open it again with a button in the settlement.
  hideDetails();
  if (!(await waitForPayments(client))) return;

  const { dahuData } = client.data;
  const form = dahuData && (await hub.uiManager.getUiFrmPromise('uigameBigHu'));
  if (!form) return showResult(result);

  form.show(dahuData, result);
  form.setCloseCallback(() => void showResult(result));
}

/** Opens the settlement. If the player hunted a streamer or was hunted, the outcome is shown first. */
async function showResult(result: HandResult): Promise<void> {
  const hunt = huntOutcome(result.players, globalData.myUid);
  const form = hunt && (await hub.uiManager.getUiFrmPromise('SnipePopDialog'));
  if (!form) return showSettlement(result);

  form.show(hunt, () => {
    // The next hand may have begun while the outcome was shown.
    if (globalData.deskStateType === DeskState.over) showSettlement(result);
  });
}

function showSettlement(result: HandResult): void {
  // Meant for tables whose server side runs in the same process. It has no effect yet, because nothing sends the
  // messages that `clientMessager` collects.
  clientMessager.send_msg(DESK_SITE.site_none, 0, common.OPT_RESULT, null);
  hub.uiManager.getUiFrm('uiGamediss', (form) => form.preShow(() => {}, result));
  showJackpot((form) => void form.updateprogress(true));
}

/**
 * Handles `lossRefunded`: the amount that insurance gives back. It may arrive before the settlement or while that is
 * open.
 */
export function storeInsurance({ data }: mjClientBase, insurance: { add_prop_num: number }): void {
  data.baoPeiInfo = insurance;
  hub.uiManager.get_loaded_ui('uiGamediss')?.showInsurance();
}
