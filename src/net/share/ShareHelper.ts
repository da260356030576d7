import { AppConfig } from '../../core/config/AppConfig.ts';
import { configHelper } from '../../core/config/ConfigHelper.ts';
import { D, type Table } from '../../core/config/D.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Base64Util } from '../../core/text/Base64Util.ts';
import { captureScreen } from '../../core/tools/captureScreen.ts';
import { isPhone } from '../../core/tools/shareFor.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { Api, type ApiReply, type ShareLink } from '../../core/wire/httpCalls.ts';
import { app } from '../../engine/app.ts';
import { copyText } from '../../engine/clipboard.ts';
import type { Stop } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { callApi } from '../http/callApi.ts';
import type { Share } from '../miniGame/MiniGame.ts';
import { request } from '../request.ts';
import { SUCCESS } from '../shell/ShellCalls.ts';
import { SharePointType, share_result } from './SharePointType.ts';

declare module '../../hub.ts' {
  interface Hub {
    shareHelper: ShareHelper;
  }
}
declare module '../../core/config/D.ts' {
  interface Tables {
    SharePoint: { image_id: number[]; title_id: number[] };
    image: { image_url: string; image_number: string };
    title: { title: string };
  }
}

type Query = Record<string, unknown>;
type ResultCallback = (result: number) => void;

type LinkResponse = ApiReply<ShareLink> & { data: ShareLink };

/** Entry of the native shell's list of ways to sign in. It is missing if this messenger isn't installed. */
const WECHAT = '1';
/** Content types whose picture is a screenshot. */
const SCREENSHOT_TYPES = ['2', '4'];

/** Invites friends: with a chat card on the mini-game platform, through the native shell, or with a copied link. */
export class ShareHelper {
  /** Called when the player returns to the game after sharing. */
  private call: ResultCallback | null = null;

  wake(): Stop {
    // Called when the player shares through the platform's own menu.
    const prepareMenuShare = () => {
      reportShare(SharePointType.type_14);
      return this.getShareConfig(SharePointType.type_14) ?? {};
    };
    hub.miniGame.onShareAppMessage(prepareMenuShare);
    hub.miniGame.onShareTimeline(prepareMenuShare);

    return app.shown.on(() => {
      log.debug('切到前台');
      const { call } = this;
      this.call = null;
      call?.(share_result.success);
    });
  }

  // ---- the mini-game platform

  /** Returns false if nothing was shared. Otherwise the callback runs when the player returns to the game. */
  doShare(point: number, query?: Query, callback?: (() => void) | null, title?: string, imgScene?: number): boolean {
    if (!env.miniGame) {
      log.debug('非小游戏，暂无分享方法');
      return false;
    }

    const share = this.getShareConfig(point, query, title);
    if (!share) {
      log.debug('配置有误，分享取消');
      return false;
    }

    reportShare(point);
    const image = imgScene && configHelper.getWxImgConfig(imgScene);
    if (image) {
      share.imageUrl = image.img_url;
      share.imageUrlId = image.img_id;
    }

    if (callback) hub.miniGame.addShareEvent(callback);
    hub.miniGame.share(share);

    return true;
  }

  /**
   * Picks a random picture and title, and adds the inviting player and the share point to `query`, which is changed.
   * Returns null if the tables have no row for them.
   */
  getShareConfig(point: number, query: Query = {}, title?: string): (Share & { shareScene: 0 }) | null {
    const row = D.SharePoint[point];
    if (!row) {
      log.error('参数错误，未找到对应配置', point);
      return null;
    }

    const image = this.getRandomData(D.image, row.image_id);
    const text = this.getRandomData(D.title, row.title_id);
    if (!image || !text) return null;

    query.inviteUid = String(globalData.myUid);
    query.invitePosition = String(point);

    return {
      imageUrl: image.image_url,
      imageUrlId: image.image_number,
      title: title ?? text.title,
      query,
      shareScene: 0,
    };
  }

  /**
   * Returns the row for a random one of `ids`. Only the first ten IDs can be drawn, because `getRandomIndex` never
   * returns more than 9.
   */
  getRandomData<Row>(table: Table<Row>, ids: readonly number[]): Row | undefined {
    const randomId = ids[this.getRandomIndex(ids.length)]!;
    const firstId = ids[0]!;
    // The table may not have a row for each ID.
    return table[randomId] ?? table[firstId];
  }

  /** Returns a random position in a list with `count` entries, but at most 9. */
  getRandomIndex(count: number): number {
    return Math.floor(10 * Math.random()) % count;
  }

  // ---- the native app and the browser

  /**
   * Shares a link through the native app on phones, and with the clipboard elsewhere. `type` is a number from
   * `share_type`. Returns false, without calling the callback, if WeChat isn't installed.
   */
  async tryShare(type: number, callback?: ResultCallback | null, taskType = 1): Promise<boolean> {
    const { code, loginList } = hub.GSdkHelper.getLoginList();
    const isWeChatMissing = code === SUCCESS && !!loginList && !loginList.includes(WECHAT);
    if (isWeChatMissing) {
      hub.UiToast.showToast('请安装微信应用后，再次分享');
      return false;
    }

    const linkRequest = this.requestLink(type, taskType);
    // Browsers only allow copying right after a tap, so it begins while the link is still loading.
    const copying = isPhone() ? null : copyLink(urlOf(linkRequest));

    const response = await withWaitingOverlay(linkRequest);
    if (!response) {
      callback?.(share_result.not_config);
      return true;
    }

    if (copying) {
      this.endShare(await copying, callback);
      return true;
    }

    const { title, type2: contentType, url, icon, content } = response.data;
    void this.startShare(title, String(contentType), 1, url, icon, content, callback);

    return true;
  }

  /** Reports the share to the server, then fetches the link. Returns null if there is none. */
  private async requestLink(type: number, taskType: number): Promise<LinkResponse | null> {
    await request(Hall.reportShare, { share_type: type, task_type: taskType });
    return new Promise((resolve) => void this.getLinkStr(String(type), {}, resolve));
  }

  /**
   * Fetches the link to share and adds the player's own parameters. `callback` gets the server's response, or null if
   * the request failed; the player has already seen an error then.
   */
  async getLinkStr(type: string, params: Query, callback: (response: LinkResponse | null) => void): Promise<void> {
    const response = await callApi(Api.getShareLink, { apk_id: AppConfig.ApkID, type });

    const link = response?.status === 0 && response.data;
    if (!link) {
      hub.UiToast.showToast(response ? '获取分享配置失败!' : '分享失败!');
      callback(null);
      return;
    }

    const { url } = link;
    const separator = url.includes('?') ? '&' : '?';
    const extra = Base64Util.base64_encode(JSON.stringify({ ...params, t: type }));
    const ownParameters = `apkId=${AppConfig.ApkID}&userId=${globalData.myUid}&extra=${extra}&t=1`;
    link.url = url + separator + ownParameters;
    callback({ ...response, data: link });
  }

  /** Shares through the native shell. */
  async startShare(
    title: string,
    contentType: string,
    shareType: number,
    url: string,
    imageUrl: string,
    text = '',
    callback?: ResultCallback | null,
  ): Promise<void> {
    const share = { title, contentType, shareType: String(shareType), url, imageUrl, text };
    this.endShare(await shareInShell(share), callback);
  }

  /** Shows an error if sharing has failed. Otherwise, returning to the game counts as a successful share. */
  private endShare(isShared: boolean, callback?: ResultCallback | null): void {
    if (!isShared) {
      hub.UiToast.showToast('分享失败!');
      callback?.(share_result.not_config);
      return;
    }

    // Called when the player returns to the game.
    this.call = callback ?? null;
  }
}

function reportShare(point: number): void {
  report('minigame_share', { share_scene: point });
}

/** Shares through the native app. Returns false if nothing could be shared. */
async function shareInShell(share: { contentType: string; imageUrl: string; url: string }): Promise<boolean> {
  const needsScreenshot = SCREENSHOT_TYPES.includes(share.contentType);
  if (!needsScreenshot) {
    void hub.GSdkHelper.sdkShare(share);
    return true;
  }

  const imageUrl = await captureScreen().catch(() => null);
  // Players can still send the link themselves.
  if (imageUrl === null) return copyLink(share.url);

  void hub.GSdkHelper.sdkShare({ ...share, contentType: SCREENSHOT_TYPES[0], imageUrl });
  return true;
}

/** Returns the link itself. Rejects if it couldn't be fetched, which cancels the copying. */
async function urlOf(linkRequest: Promise<LinkResponse | null>): Promise<string> {
  const response = await linkRequest;
  if (!response) throw new Error('no link');
  return response.data.url;
}

/** Copies the link, for players who have to send it themselves. */
async function copyLink(url: string | Promise<string>): Promise<boolean> {
  const isCopied = await copyText(url);
  if (isCopied) hub.UiToast.showToast('链接已复制，快去分享给好友吧！');
  return isCopied;
}
