import { D, rowsOf } from '../../core/config/D.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DataHelper } from '../../core/records/DataHelper.ts';
import { cacheable, watchable } from '../../core/records/watchable.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import { formatStr } from '../../core/tools/texts.ts';
import { isToday } from '../../core/tools/today.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Component } from '../../engine/Component.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { me } from '../player/me.ts';
import { reportSubscription } from './newgiftMgr.ts';

declare module '../../hub.ts' {
  interface Hub {
    strenghelper: Omit<StrengHelper, keyof DataHelper>;
  }
}
declare module '../../core/config/D.ts' {
  interface Tables {
    Tips: TipRow;
    ShareCoins: ShareRow;
  }
}

export interface TipRow {
  id: number;
  /** Maximum number of times the tip is shown per day. */
  trigger_num: number;
  /**
   * The condition for showing the tip. For the tip that suggests replacing the default player name, it is the number of
   * hands that the player must have played today.
   */
  parameterB?: number;
}

/** A picture that players can share after a win. */
interface ShareRow {
  gameid: number;
  /** The smallest win for which the picture is offered, as a multiple of the stake. */
  multiple: number;
  /** Address of the picture. */
  ImgDress: string;
  /** Row of `SharePoint` with the title and text for sharing the picture. */
  ShareNum: number;
}

/** The component that shows a tip in a bubble. */
type SmallTip = Component & { init?(row: TipRow): void };

interface CounterReply {
  ret: number;
  value: number;
}

/** Row of `Tips` with the tip to replace the default player name. */
const NAME_TIP = 2;
const NO_TIPS_SHOWN = [0, 0, 0, 0];

/**
 * Manages subscriptions to messages of the mini-game platform, tips with a daily limit, and the sharing of good
 * results.
 */
@watchable
export class StrengHelper extends DataHelper {
  static customName = 'strengHelper';

  /** How many times each of the first four rows of `Tips` was shown today. */
  @cacheable wxtipRecordV1 = [...NO_TIPS_SHOWN];
  /** The kinds of platform messages that the player has allowed, as a bit mask. */
  subscribeNum = 0;
  /** Server time at which `wxtipRecordV1` was last reset. */
  private lastResetTime = 0;

  wake(): Stop {
    return EventHelper.listen(this);
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    // `isFirstLogin_day` stays set for the whole session, so the date is checked, too. Otherwise a reconnect would
    // reset the number of tips shown today.
    if (globalData.isFirstLogin_day && !isToday(this.lastResetTime)) {
      this.wxtipRecordV1 = [...NO_TIPS_SHOWN];
      this.lastResetTime = globalData.getServerTime();
    }

    void this.getSubscribeNumTos();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.subscribeNum = 0;
  }

  // ---- messages

  async getSubscribeNumTos(): Promise<CounterReply | null> {
    const response = successOrNull<CounterReply>(await request(Hall.getSubscriptions));
    if (response) this.subscribeNum = response.value;
    return response;
  }

  /** True if the player hasn't allowed any messages of the mini-game platform yet. */
  isFirstSubscribe(): boolean {
    return this.subscribeNum <= 0;
  }

  async setSubscribeNumTos(value: number): Promise<{ ret: number } | null> {
    this.subscribeNum |= value;
    const response = successOrNull(await request(Hall.addSubscriptions, { value }));
    if (response) void this.getSubscribeNumTos();
    return response;
  }

  /** `source` identifies the place in the game where the player was asked to subscribe. */
  async sendHttp(source: number): Promise<void> {
    const response = await reportSubscription('2', { data: JSON.stringify({ source }) });
    log.debug('sendHttp', response?.status);
  }

  // ---- sharing

  /**
   * After a win, offers to share a picture if the player has won enough. `onClosed` runs when the dialog has closed, or
   * at once if there is nothing to share.
   */
  showGameShareDlg_ByMultiple(multiple: number, onClosed: () => void): void {
    const row = shareRowsOfGame().find((share) => share.multiple <= multiple);
    if (row) showShare(row, onClosed, (title) => formatStr(title, { bei: multiple }));
    else onClosed();
  }

  /** After a tournament, offers to share a picture if the player has finished first. */
  showGameShareDlg_ByRank(place: number): void {
    const [row] = shareRowsOfGame();
    if (place === 1 && row) showShare(row, null);
  }

  // ---- tips

  /** Shows the tip, unless it has been shown often enough today. */
  async wxGuideExShow(tipId: number, parent: Node): Promise<void> {
    const row = D.Tips[tipId];
    if (!row) return;

    // Only the first four tips are counted and have a daily limit. Their ids start at 1.
    const counterIndex = tipId - 1;
    const timesShown = this.wxtipRecordV1[counterIndex];
    const hasLimit = timesShown !== undefined;
    if (hasLimit && timesShown >= row.trigger_num) return;
    if (hasLimit) this.wxtipRecordV1 = this.wxtipRecordV1.with(counterIndex, timesShown + 1);

    const layout = await hub.assetHelper.load_res('ui_common://prefab/uismalltip', 'prefab');
    if (!layout || !parent.isValid) return;

    const tip = buildNode(layout, 'uismalltip', parent).component<SmallTip>('uiSmallTip');
    tip?.init?.(row);
  }

  /** Reminds a player who has played for a while to replace the default name. */
  async syncTip(parent: Node): Promise<void> {
    const row = D.Tips[NAME_TIP];
    const { myUid } = globalData;
    const hasDefaultName = [`玩家${myUid}`, `guest${myUid}`].includes(me().name);
    if (!row || !hasDefaultName) return;

    const response = successOrNull<{ ret: number; game_num: number }>(await request(Hall.getHandsPlayedToday));
    const requiredHands = row.parameterB ?? 0;
    if (response && response.game_num >= requiredHands) await this.wxGuideExShow(NAME_TIP, parent);
  }
}

const shareRowsOfGame = () => rowsOf(D.ShareCoins).filter(({ gameid }) => gameid === globalData.gameID);

/** Opens the dialog for sharing this picture. `formatTitle` fills in the title's placeholders. */
function showShare(
  { ImgDress, ShareNum }: ShareRow,
  onClosed: (() => void) | null,
  formatTitle: (title: string) => string = (title) => title,
): void {
  const titleId = D.SharePoint[ShareNum]?.title_id[0] ?? 0;
  const title = formatTitle(D.title[titleId]?.title ?? '');
  showForm('uiGameShare', { url: ImgDress, st: ShareNum, cb: onClosed, title });
}
