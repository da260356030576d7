import { AppConfig } from '../../../core/config/AppConfig.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import { formatDate } from '../../../core/tools/times.ts';
import { Api } from '../../../core/wire/httpCalls.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import type { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { restart } from '../../../net/askToRestart.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { ChannelType } from '../../../net/login/channels.ts';
import { platform } from '../../../net/miniGame/platform.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { openService } from '../../popups/web/service.ts';
import { BaseSettingPage } from './BaseSettingPage.ts';
import { settingLayout } from './layout.ts';
import { MjEquipPage } from './MjEquipPage.ts';
import { yinsiguanliPage } from './privacyPage.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallSetting: UiHallSetting;
  }
}

interface Page {
  show(): void;
  hide(): void;
}

/** `game_type` for the shorter list of general settings. Unused so far; for games that only have music and sounds. */
const SHORT_LIST_TYPE = 1;
/** The tab with the general settings. */
const GENERAL_TAB = 0;
/** `type` in the web service's reply if the account is about to be canceled. */
const CANCELLATION_PENDING = 1;
/** Distribution channels that require the game to close instead of showing the login screen. */
const QUIT_CHANNELS: string[] = [ChannelType.VIVO, ChannelType.OPPO];

const canCancelAccount = () => env.os === 'ios';

/** The player's settings, and actions for their account. */
@window('hall_settings://UiHallSetting', settingLayout)
export class UiHallSetting extends formOf(settingLayout) {
  game_type = 0;
  /** The pages in the order of their tabs. */
  private pages: Page[] = [];
  /** Replaces the page with the general settings if `game_type` is `SHORT_LIST_TYPE`. */
  private shortList!: Page;
  private equip!: MjEquipPage;
  /** Whether the account is about to be canceled. */
  private isCancellationPending = false;

  override init(node: Node): void {
    super.init(node);

    this.equip = new MjEquipPage(this.equipNode);
    this.pages = [new BaseSettingPage(this.generalNode), this.equip, new yinsiguanliPage(this.privacyNode)];
    this.shortList = new BaseSettingPage(this.shortListNode);
    this.togGroup.chosen.on((toggle) => {
      this.tog_checkEvents(toggle);
    });

    // The platform decides which of these buttons are shown.
    const isWebPage = !env.native && !env.framed;
    this.btn_kefu.active = isWebPage;
    this.btn_xiufu.active = isWebPage;
    UIEventListener.Get(this.btn_kefu).Click(openService);
    UIEventListener.Get(this.btn_xiufu).Click(repairClient);

    const closesGame = QUIT_CHANNELS.includes(AppConfig.channelName);
    this.btn_exit.active = env.native;
    this.exitLab.text = closesGame ? '退出游戏' : '切换账号';
    UIEventListener.Get(this.btn_exit).Click(leaveGame);

    this.btn_zhuxiao.active = canCancelAccount();
    UIEventListener.Get(this.btn_zhuxiao).Click(() => this.cancelAccount());
  }

  override reload(gameType = 0): void {
    this.game_type = gameType;
    this.togGroup.chooseSilently(0);
    this.tog_checkEvents(this.togGroup.toggles[0]!);
    // Another player may have logged in since the window was last open, so check again whether the account is about to
    // be canceled.
    if (canCancelAccount()) void this.updateCancellation();
  }

  override renew(): void {
    this.equip.renew();
  }

  tog_checkEvents(toggle: Toggle): void {
    for (const page of [...this.pages, this.shortList]) page.hide();

    const tab = this.togGroup.toggles.indexOf(toggle);
    const usesShortList = tab === GENERAL_TAB && this.game_type === SHORT_LIST_TYPE;
    const page = usesShortList ? this.shortList : this.pages[tab]!;
    page.show();
  }

  // Removes the event listeners of the page for table cloths and tile backs.
  override onPlayHideEnd(): void {
    this.equip.hide();
  }

  override onDestroy(): void {
    this.equip.hide();
    super.onDestroy();
  }

  // ---- canceling the account

  @listen_method(EventName.closeUnregister)
  on_closeUnregister(): void {
    hub.loginService.clearAutoLoginData();
    void this.updateCancellation();
  }

  private cancelAccount(): void {
    if (this.isCancellationPending) return;
    if (AppConfig.UNREGISTER_URL) showForm('uiwebview', AppConfig.UNREGISTER_URL);
    else showNotOpenYet();
  }

  private async updateCancellation(): Promise<void> {
    const isCurrent = this.trackOpening();
    this.showCancellation(null);

    const response = await callApi(Api.getCancellation, { uid: `${globalData.myUid}` });
    if (!response || !isCurrent()) return;

    const isRefused = response.status !== 0;
    if (isRefused) {
      if (response.msg) hub.UiToast.showToast(response.msg);
      return;
    }

    const { data } = response;
    if (data?.type === CANCELLATION_PENDING) this.showCancellation(data.time);
  }

  /** Shows on the button when the account will be canceled. `time` is in seconds, or null if it won't be canceled. */
  private showCancellation(time: number | null): void {
    const isPending = time !== null;
    this.isCancellationPending = isPending;
    this.cancelLab.text = isPending ? '注销中' : '注销账号';
    this.cancelLab.node.y = isPending ? 8 : 3;

    // The time is shown below the button's usual text.
    this.cancelTime.text = isPending ? formatDate('yyyy.MM.dd hh:mm注销', time * 1000) : '';
    this.cancelTime.node.active = isPending;
  }
}

/**
 * Clears the cached pictures and restarts the client. On the mini-game platform, the game closes instead if the player
 * agrees, and they have to reopen it.
 */
function repairClient(): void {
  const host = platform();
  if (!host) return void restart();

  host.showModal({
    title: '温馨提示',
    content: '修复后请重新打开小游戏..',
    showCancel: true,
    success: ({ confirm }) => {
      if (confirm) host.exitMiniProgram();
    },
  });
}

function leaveGame(): void {
  if (QUIT_CHANNELS.includes(AppConfig.channelName)) hub.GSdkHelper.quitGame();
  else hub.scenceManager._enter_loginMain();
}
