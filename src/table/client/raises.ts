import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { askInWindow } from '../families/timedChoice.ts';
import { mjTools } from '../mjTools.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import type { common } from '../protocol/common.ts';
import { requests } from '../protocol/requests.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { announceSign, SIGN_SECONDS } from '../screens/announceOper.ts';
import type { mjClientBase } from './mjClientBase.ts';

const RAISE_SIGNS = ['bula', 'la1', 'la2'];
/** The raise that is sent automatically for the banker, who isn't asked here. */
const BANKER_RAISE = 1;

const isBanker = ({ data }: mjClientBase) => data.currZhuangSite === globalData.mySite;

async function showSign(site: number, sign: string): Promise<void> {
  await hub.uiManager.get_loaded_ui('UiGameMain')?.show_sign(mjTools.site_2_index(site), sign);
}

/**
 * Announces how far a player has raised the stake. The sign then flies to their panel, where a badge shows the same for
 * the rest of the hand.
 */
async function announceRaise(site: number, raise: number): Promise<void> {
  const sign = RAISE_SIGNS[raise];
  const main = hub.uiManager.get_loaded_ui('UiGameMain');
  const seats = hub.uiManager.get_loaded_ui('UiGameUser');
  if (!sign || !main || !seats) return;

  const view = mjTools.site_2_index(site);
  const [headX, headY] = seats.headPositionOf(view);
  const { x, y } = main.announcementNodeOf(view).toLocal({ x: headX, y: headY, z: 0 });
  await announceSign(main, view, `art://tiles/call-${sign}`, SIGN_SECONDS, { x, y, scale: 0.2 });
}

/** Handles `DING_ZHUANG`, which names the banker at tables where players are asked something before the deal. */
export function storeBanker({ data }: mjClientBase, { zhuangsite }: MessageOf<typeof common.DING_ZHUANG>): void {
  data.currZhuangSite = zhuangsite;
  hub.uiManager.get_loaded_ui('UiGameUser')?.show_zhuang();
}

/** Handles `CHAN`: announces the additional score for a kong (铲), once the kong itself has been announced. */
export async function announceChan(_client: mjClientBase, { pSite }: MessageOf<typeof common.CHAN>): Promise<void> {
  const main = hub.uiManager.get_loaded_ui('UiGameMain');
  await main?.announcementShown;
  await main?.show_oper(mjTools.site_2_index(pSite), Opt_Enum_MJ.CHAN);
}

/** Shows that the other players are still choosing: without a callback for an answer, the window has no buttons. */
const showWaitingForRaises = (): void => showForm('UiGameLazhuang', null);

/** Handles `LAZHUANG_START`: all players except the banker may raise the stake. */
export async function askForRaise(
  client: mjClientBase,
  { la_num }: MessageOf<typeof common.LAZHUANG_START>,
): Promise<void> {
  // Closes the window in which the banker decides about the stake. Not every server reports the banker's decision
  // before this message, and the window for the other players' raises appears in the same place.
  hub.uiManager.HideFrm('uigamezhuangselect');
  hub.AudioHelper.Self?.playClip(AudioName.oper_show);

  if (isBanker(client)) {
    showWaitingForRaises();
    client.sendRequest(requests.LAZHUANG_START, { pSite: globalData.mySite, piao: BANKER_RAISE });
    return;
  }

  const raise = await askInWindow('UiGameLazhuang', la_num);
  client.sendRequest(requests.LAZHUANG_START, { pSite: globalData.mySite, piao: raise });
}

/** Stores the raises of a restored table. -1 stands for players who are still choosing. */
export function restoreRaises({ data }: mjClientBase, raises: number[]): void {
  data.raises = raises;
  // Shown at once, because the other players need the banker's decision to choose their own raise.
  hub.uiManager.get_loaded_ui('UiGameUser')?.showMarks();

  const hasChosen = (raises[globalData.mySite] ?? -1) >= 0;
  // Players who haven't chosen yet are asked again by a message of its own.
  if (hasChosen && raises.includes(-1)) showWaitingForRaises();
}

/** Handles `LAZHUANG_END`: the raises of all players. */
export async function showRaises(
  { data }: mjClientBase,
  { piaoArr }: MessageOf<typeof common.LAZHUANG_END>,
): Promise<void> {
  hub.uiManager.HideFrm('UiGameLazhuang');
  data.raises = piaoArr;

  // On a restored table, the players' raises of the stake are shown but not announced.
  const isDealt = data.board.seats.some(({ hand }) => hand.length > 0);
  if (isDealt) return;

  // All raises are announced at the same time.
  const announcements = piaoArr.map(async (raise, site) => {
    // The banker's decision about raising the stake was already announced.
    if (site !== data.currZhuangSite) await announceRaise(site, raise);
  });
  await Promise.all(announcements);
}

/** Handles `ZUOZHUANG_START`: the banker may raise the stake (坐庄) before the other players do. */
export async function askBanker(client: mjClientBase): Promise<void> {
  if (!isBanker(client)) {
    showForm('uigamezhuangselect', null);
    return;
  }

  const zuozhuangflag = await askInWindow('uigamezhuangselect');
  hub.uiManager.HideFrm('uigamezhuangselect');
  client.sendRequest(requests.ZUOZHUANG_START, { site: globalData.mySite, zuozhuangflag });
}

/** Handles `ZUOZHUANG_END`: the banker's decision, which the other players see while they choose their own raise. */
export function handleBankerRaise(
  { data }: mjClientBase,
  { zuozhuangflag }: MessageOf<typeof common.ZUOZHUANG_END>,
): void {
  const { board, currZhuangSite: banker } = data;
  hub.uiManager.HideFrm('uigamezhuangselect');
  void showSign(banker, zuozhuangflag ? 'zuozhuang' : 'buzuo');

  // -1 for the other players, who haven't chosen yet.
  data.raises = board.seats.map((_, site) => (site === banker ? zuozhuangflag : -1));
}
