import { DESK_SITE } from '../../core/constants/DESK_SITE.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { inTime } from '../../engine/inTime.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { huntOutcome } from '../coins/hunt.ts';
import type { HandResult, HandScores } from '../handResults.ts';
import { mjTools } from '../mjTools.ts';
import { closeCard } from '../players/openCard.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import type { Seat } from '../protocol/seats.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { showJackpot } from '../shows/jackpot/showJackpot.ts';
import type { MjSoundBase } from './MjSoundBase.ts';
import { clientMessager } from './messager.ts';
import { isWatching, type mjClientBase } from './mjClientBase.ts';
import type { mjDataBase } from './mjDataBase.ts';
import { offerCoins } from './seatStates.ts';
import { hideDetails } from './showDetails.ts';
import { hideBeside } from './start.ts';
import { endTurns } from './turns.ts';

type Message<Id> = MessageOf<typeof common, Id>;

const DRAWN = 1;
/** A view without a place of its own: the middle of the screen. */
const MIDDLE = 5;
/** Milliseconds for which the settlement waits for the sums at most, and a payment for the names of the one before. */
const PATIENCE = 8000;

/** 501: all hands are laid down, the winner's first. */
export async function layDown(client: mjClientBase, message: Message<501>): Promise<void> {
  const { board } = client;
  endTurns(client);
  hub.uiManager.get_loaded_ui('UiGameMain')?.close_tuoguan();
  // What they list lacks this hand now.
  for (const name of ['uiGameGoldRecord', 'uibfgamerecord']) hub.uiManager.HideFrm(name);
  const showLast = () => {
    if (client.board !== board) return;
    const { data } = client;
    data.areHandsOpen = true;
    if (data.currSuanfen13009) void showScores(client, data.currSuanfen13009);
  };
  await client.gameDesk.play_Leftpai(message, showLast);
  // Who only looks on has no table to leave. On a slow device the next hand may have begun.
  if (!isWatching() && client.board === board) globalData.deskStateType = DeskState.over;
}

/** 302: what the winners' hands are called. */
export function keepNames({ data }: mjClientBase, names: Message<302>): void {
  data.currSuanfen302 = names;
  learnWinners(data);
  for (const { pSite, strContent } of names.scoreArr) {
    (globalData.gameSound as MjSoundBase | undefined)?.playHutypeSound(pSite, strContent);
  }
}

interface Name {
  pSite: Seat;
  strContent: string;
}

/** What other messages tell of it, in the form of 302. */
export function namesFrom({ currZhuangSite: zhuangSite }: mjDataBase, texts: readonly Name[]): Message<302> {
  const scoreArr = texts.map((text) => ({ ...text, fennumber: 0, fenArr: [] }));
  return { zhuangSite, playerNum: scoreArr.length, scoreArr, showtime: 0 };
}

export function keepTexts(data: mjDataBase, texts: readonly Name[]): void {
  data.currSuanfen302 = namesFrom(data, texts);
}

/** The same where only winners' hands have a name. */
export function keepWinners(data: mjDataBase, texts: readonly Name[]): void {
  keepTexts(data, texts);
  learnWinners(data);
}

/** Who comes back now hears only here who has won. Of the others the text may say something, too, behind its colon. */
export function learnWinners(data: mjDataBase): void {
  for (const { pSite, strContent } of data.currSuanfen302?.scoreArr ?? []) {
    if (strContent.split(':')[0]!.trim() && !data.huSites.includes(pSite)) data.huSites.push(pSite);
  }
}

/** 502: a drawn hand says so, before its settlement covers it. */
export function endHand(client: Pick<mjClientBase, 'seen'>, { overtype }: Message<502>): void {
  if (overtype === DRAWN) client.seen = Promise.all([client.seen, callDrawn()]).then(() => {});
}

export async function callDrawn(): Promise<void> {
  hub.AudioHelper.Self?.playClip(AudioName.desk_drawn);
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(MIDDLE, 'liuju', 3.6);
}

/** 13009: the coins that change hands. */
export function showScores(client: mjClientBase, scores: HandScores): Promise<void> {
  client.seen = moveCoins(client, scores);
  return client.seen;
}

/** A window that is closed amid its show never tells that it has ended. */
const ended = (show: Promise<void>) => inTime(show, PATIENCE).catch(() => {});

async function moveCoins(client: mjClientBase, scores: HandScores): Promise<void> {
  closeCard();
  hub.uiManager.HideFrm('uiGameUserCharm');
  for (const player of scores.players) {
    if (player.is_over === 1 && player.user_id === globalData.myUid) client.data.is_GoldFly = true;
    if (player.is_kick === 1 && scores.is_over !== 1) goneBroke(client, player.user_id);
  }
  const form = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
  // Several winners are called out for longer than the next payment waits.
  const earlier = ended(client.called);
  let still = () => false;
  client.called = earlier.then(async () => {
    form?.show();
    still = form?.opening() ?? still;
    await form?.showHuType(scores);
  });
  await client.called;
  await form?.showScore(scores, still);
  const broke = scores.players.filter(({ is_kick }) => is_kick === 1);
  if (!broke.length) return;
  const sites = broke.map(({ user_id }) => mjTools.getUidToSiteInGame(user_id));
  for (const site of sites) hub.uiManager.get_loaded_ui('UiGameUser')?.showBroke(site, true);
  hub.uiManager.getUiFrm('uiGameGoldFlyAni', (ani) => {
    ani.show();
    for (const site of sites) ani.show_Ani(site, true);
  });
}

/** The same where another message has said before what the hands are called. */
export const showSums = (client: mjClientBase, scores: HandScores): Promise<void> =>
  showScores(client, { ...scores, extradata: '' });

/** The player is offered coins; of another it is seen that he buys some. */
function goneBroke({ data, gameDesk }: mjClientBase, uid: number): void {
  data.is_GoldFlyArr.push(uid);
  gameDesk.scheduleOnce(() => {
    if (uid === globalData.myUid) return void offerCoins();
    if (!data.is_GoldFlyArr.includes(uid)) return;
    hub.uiManager.getUiFrm('uiGamegoldflytip', (form) => form.show(mjTools.getUidToSiteInGame(uid), 0));
  }, data.brokeAfter);
}

/** Sums that travel in hundredths. */
const POINT = 100;

/** 401: what the hand has changed, in points. */
export function showPoints(
  { data }: mjClientBase,
  { scoreArr, showtime, fendArr = [] }: Pick<Message<401>, 'scoreArr' | 'showtime'> & Partial<Message<401>>,
): void {
  const scores = scoreArr.map((score) => ({ ...score, fen: score.fen / POINT, change: score.change / POINT }));
  for (const { pSite, fen } of scores) {
    const player = globalData.deskPlayers.find(({ site }) => site === pSite);
    if (player) player.score = fen;
  }
  hub.uiManager.get_loaded_ui('UiGameUser')?.reflash();
  const partsOf = (at: number) =>
    data.partNames.flatMap((name, part) => {
      const points = fendArr[at]?.fendArr[part];
      return points ? `${name}:${points / POINT}` : [];
    });
  const told = scores.map((score, at) => ({ ...score, parts: partsOf(at) }));
  hub.uiManager.getUiFrm('uigamescore', (form) => form.setpiaofen(told, showtime));
}

/** The hand is over: ends when its sums were seen, with false if the next one has begun by then, or somebody has left. */
export async function seeSums({ seen }: Pick<mjClientBase, 'seen'>): Promise<boolean> {
  globalData.deskStateType = DeskState.over;
  await ended(seen);
  return globalData.deskStateType === DeskState.over;
}

/** 13008: the settlement, after the sums were seen, whatever the server waits for, and a great hand was celebrated. */
export async function settle(client: mjClientBase, result: HandResult): Promise<void> {
  hideBeside();
  // Who was reading what was paid so far finds it behind the settlement's button.
  hideDetails();
  if (!(await seeSums(client))) return;
  const { dahuData } = client.data;
  const form = dahuData && (await hub.uiManager.getUiFrmPromise('uigameBigHu'));
  if (!form) return showResult(result);
  form.show(dahuData, result);
  form.setCloseCallback(() => void showResult(result));
}

/** First how a hunt on a streamer went. */
async function showResult(result: HandResult): Promise<void> {
  const hunt = huntOutcome(result.players, globalData.myUid);
  const form = hunt && (await hub.uiManager.getUiFrmPromise('SnipePopDialog'));
  if (!form) return showSettlement(result);
  form.show(hunt, () => {
    // The next hand may have begun.
    if (globalData.deskStateType === DeskState.over) showSettlement(result);
  });
}

function showSettlement(result: HandResult): void {
  // For a server side in this process, where a table has one.
  clientMessager.send_msg(DESK_SITE.site_none, 0, Opt_Enum_MJ.OPT_RESULT, null);
  hub.uiManager.getUiFrm('uiGamediss', (form) => form.preShow(() => {}, result));
  showJackpot((form) => void form.updateprogress(true));
}

/** 13100: what insurance gives back, before the settlement or while it is shown. */
export function keepSaved({ data }: mjClientBase, saved: { add_prop_num: number }): void {
  data.baoPeiInfo = saved;
  hub.uiManager.get_loaded_ui('uiGamediss')?.showSaved();
}
