import { DESK_SITE } from '../../core/constants/DESK_SITE.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { HandResult, HandScores } from '../../core/wire/hall/coinRooms.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import type { Forms } from '../../ui/forms/Forms.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { openForm, showAndSetUp, showForm } from '../../ui/forms/showForm.ts';
import { huntOutcome } from '../coins/hunt.ts';
import { mjTools } from '../mjTools.ts';
import { closeProfile } from '../players/playerProfile.ts';
import { common } from '../protocol/common.ts';
import { parseResultWords } from '../protocol/resultWords.ts';
import { MIDDLE_VIEW, type Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { COIN_NOTE } from '../screens/coinNote.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import type { MjSoundBase } from './MjSoundBase.ts';
import { clientMessager } from './messager.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { offerCoins } from './outOfCoins.ts';
import { hideDetails } from './showDetails.ts';
import { hideSideWindows } from './sideWindows.ts';
import { endTurns } from './turns.ts';
import { waitForAnimation } from './waitForAnimation.ts';

const HAND_DRAWN = 1;

/** Handles `OPT_DAOPAI`: lays down all hands. */
export async function layDownHands(client: mjClientBase, message: MessageOf<typeof common.OPT_DAOPAI>): Promise<void> {
  const { board } = client;
  endTurns(client);
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();
  // The open lists of results don't include the finished hand yet, so close them.
  hideWindows('uiGameGoldRecord', 'uibfgamerecord');

  // On a slow device, the next hand may begin while the hands are being laid down.
  const isSameHand = () => client.board === board;

  await client.gameDesk.play_Leftpai(message, () => {
    if (isSameHand()) showLastPayment(client);
  });

  // A player who only watches never has a finished hand.
  if (!isWatching() && isSameHand()) globalData.endHand();
}

/** Called when all hands lie open. The last payment of the hand has been kept until then. */
function showLastPayment(client: mjClientBase): void {
  const { data } = client;
  data.areHandsOpen = true;
  if (data.currSuanfen13009) void showScores(client, data.currSuanfen13009);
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

/** Stores the players with a named pattern as winners, because after a reconnect nothing else shows who has won. */
export function storeWinners(data: mjDataBase): void {
  for (const { pSite, strContent } of data.currSuanfen302?.scoreArr ?? []) {
    const isNewWinner = parseResultWords(strContent).patterns.length > 0 && !data.huSites.includes(pSite);
    if (isNewWinner) data.huSites.push(pSite);
  }
}

/** Handles `Opt_END`: announces a draw before the settlement covers it. */
export function handleHandEnd(
  client: Pick<mjClientBase, 'data' | 'paymentsShown'>,
  { overtype }: MessageOf<typeof common.Opt_END>,
): void {
  if (overtype !== HAND_DRAWN) return;

  // Some servers send no results after a draw. With empty ones, the settlement says that nobody has won.
  client.data.currSuanfen302 ??= toWinNames(client.data, []);
  client.paymentsShown = Promise.all([client.paymentsShown, announceDraw()]).then(() => {});
}

/** How long the sign for a drawn hand is shown, in seconds. */
const DRAW_SIGN_SECONDS = 3.6;

export async function announceDraw(): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.desk_drawn);
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(MIDDLE_VIEW, 'liuju', DRAW_SIGN_SECONDS);
}

/** Handles `coinsPaid`: shows how many coins the players win or lose. */
export function showScores(client: mjClientBase, scores: HandScores): Promise<void> {
  client.paymentsShown = animateScores(client, scores);
  return client.paymentsShown;
}

/** Announces the winners, shows how many coins each player wins or loses, and then who has run out of coins. */
async function animateScores(client: mjClientBase, scores: HandScores): Promise<void> {
  closeProfile();
  hub.uiManager.HideFrm('uiGameUserCharm');
  updatePlayersOut(client, scores);

  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');

  // The server may send the next payment while several winners are still being announced, so wait for that announcement
  // to end.
  const announcement = waitForAnimation(client.winsAnnounced).then(() => announceWinners(form, scores));
  client.winsAnnounced = announcement;
  const isCurrent = await announcement;
  await form?.showScore(scores, isCurrent);

  const brokePlayers = scores.players.filter(({ is_kick }) => is_kick === 1);
  if (brokePlayers.length) showOutOfCoins(brokePlayers.map(({ user_id }) => mjTools.getUidToSiteInGame(user_id)));
}

/**
 * Opens the window for payments and announces the winners there. Returns a function that returns false once the window
 * has been closed or shows a later payment.
 */
async function announceWinners(form: Forms['uigamegoldscore'] | null, scores: HandScores): Promise<() => boolean> {
  if (!form) return () => false;

  form.show();
  const isCurrent = form.trackOpening();
  await form.showHuType(scores);
  return isCurrent;
}

/** Stores whether this player takes no part in the rest of the hand, and handles players who have run out of coins. */
function updatePlayersOut(client: mjClientBase, scores: HandScores): void {
  const isHandOver = scores.is_over === 1;

  for (const { user_id: uid, is_over, is_kick } of scores.players) {
    const isOut = is_over === 1;
    if (isOut && uid === globalData.myUid) client.data.is_GoldFly = true;

    // After the hand, it is too late to buy coins for it.
    const isBroke = is_kick === 1;
    if (isBroke && !isHandOver) handleBroke(client, uid);
  }
}

/** Marks the players who have run out of coins. */
function showOutOfCoins(sites: Seat[]): void {
  for (const site of sites) hub.uiManager.get_loaded_ui('UiGameUser')?.showBroke(site, true);
  showAndSetUp('uiGameGoldFlyAni', (animation) => {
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
  const { board } = data;
  data.is_GoldFlyArr.push(uid);

  const showPurchase = () => {
    const hasNoCoinsYet = data.is_GoldFlyArr.includes(uid);
    // After a reconnect, `restoreSeatStates` has already shown this.
    const isTableRestored = data.board !== board;
    if (!hasNoCoinsYet || isTableRestored) return;

    if (uid === globalData.myUid) {
      void offerCoins();
      return;
    }

    showForm('uiGamegoldflytip', mjTools.getUidToSiteInGame(uid), COIN_NOTE.countdown);
  };
  gameDesk.scheduleOnce(showPurchase, data.brokeDelay);
}

/** Points are sent in hundredths. */
export const POINT_SCALE = 100;

type Points = MessageOf<typeof common.OPT_RESULT>;

/** Handles `OPT_RESULT`: shows how the hand has changed the points. */
export function showPoints(
  { data }: mjClientBase,
  { scoreArr, showtime, fendArr = [] }: Pick<Points, 'scoreArr' | 'showtime'> & Partial<Points>,
): void {
  const scores = scoreArr.map((score, index) => ({
    ...score,
    fen: score.fen / POINT_SCALE,
    change: score.change / POINT_SCALE,
    parts: describeScoreParts(data.partNames, fendArr[index]?.fendArr ?? []),
  }));

  // Update the total points next to the players.
  for (const { pSite, fen } of scores) {
    const player = globalData.deskPlayers.find(({ site }) => site === pSite);
    if (player) player.score = fen;
  }
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();

  // Show for a moment what each player has won or lost. An open profile would cover some of it.
  closeProfile();
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(scores, showtime));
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
 * player has left. Must only be called in the state `DeskState.over`.
 */
export async function arePaymentsShownInTime({ paymentsShown }: Pick<mjClientBase, 'paymentsShown'>): Promise<boolean> {
  await waitForAnimation(paymentsShown);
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
  // After a reconnect, the server sends the result again, while the celebration of a great hand may still be open.
  hub.uiManager.HideFrm('uigameBigHu');

  globalData.endHand();
  const isStillHere = await arePaymentsShownInTime(client);
  if (!isStillHere) return;

  const { dahuData: bigWin } = client.data;
  if (!bigWin) return showResult(result);

  const celebration = await openForm('uigameBigHu', bigWin, result);
  if (!celebration) return showResult(result);
  celebration.setCloseCallback(() => void showResult(result));
}

/** Opens the settlement. If the player hunted a streamer or was hunted, the outcome is shown first. */
async function showResult(result: HandResult): Promise<void> {
  const hunt = huntOutcome(result.players, globalData.myUid);
  if (!hunt) return showSettlement(result);

  const huntWindow = await openForm('SnipePopDialog', hunt, () => {
    // The next hand may have begun while the outcome was shown.
    if (globalData.deskStateType === DeskState.over) showSettlement(result);
  });
  if (!huntWindow) return showSettlement(result);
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
