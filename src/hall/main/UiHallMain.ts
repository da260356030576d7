import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventAssistant, EventName, EventUIBase } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { ActivityColumn } from './ActivityColumn.ts';
import { callPlayer } from './assistantTalk.ts';
import { run } from './chores.ts';
import { FEATURES, type Feature, type FeatureName } from './features.ts';
import { enterGame, GameButton } from './GameButton.ts';
import { GameGuide } from './GameGuide.ts';
import { levelProgress, newlyUnlocked } from './gameEntries.ts';
import { mainLayout } from './layout.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallMain: UiHallMain;
  }
}

/** Features that cover the whole screen; the hall's edges slide in again when they close. */
const FULL_SCREEN = [
  'uigoldmain',
  'uibfmain',
  'MatchMainWindow',
  'uitownmain',
  'uiGuide',
  'uigoldcollection',
  'uiassistantmain',
  'uigoldmain_other',
];
/** The red point that sums them all. */
const FREE_COINS = 28;
/** Where each edge group comes from. */
const AWAY = { top: [0, 300], left: [-300, 0], right: [900, 0], down: [0, -300] } as const;

type Refresh = 'player' | 'level' | 'vip' | 'fast' | 'features' | 'shop' | 'secondCoin';
/** What changes with a field of the player's record. */
const BY_FIELD: Record<string, Refresh[]> = {
  gold_bean: ['fast', 'secondCoin'],
  name: ['player'],
  head: ['player'],
  head_frame: ['player'],
  title: ['player'],
  vip_level: ['vip'],
  account_exp: ['level', 'features'],
};

/** The hall's home: the player, the games, the features and the way into a game with one tap. */
@window('hall_main://UiHallMain', mainLayout)
export class UiHallMain extends formOf(mainLayout) {
  changci_id = 0;
  private canClickFast = false;
  private isLockCoinReFresh = false;
  private games: GameButton[] = [];
  private guide!: GameGuide;
  private activities!: ActivityColumn;
  /** Owed until the hall is shown. */
  private tempGuide = false;
  private readonly rest = new Map<Node, readonly [number, number]>();

  override init(node: Node): void {
    super.init(node);
    hub.scenceManager.setHallbgVisible(false);
    this.games = this.btns_right.children.map((button) => new GameButton(button, this));
    this.guide = new GameGuide(this.newplayerGuideRoot, this.guideLayer, this.btns_right, this.auto_game);
    this.activities = new ActivityColumn(this.mask_activel, this.activeBtnArr, this.btn_moreact, this.activityBack);
    hub.redPointHelper.setRedPointNode(FREE_COINS, this.freecoin_redPoint);
    UIEventListener.Get(this.btn_moreact).Click(() => this.activities.onClick_ShowMore());
    UIEventListener.Get(this.newplayerGuideRoot).Click(() => this.hideSelGameGuide());
    for (const [name, feature] of this.features()) {
      UIEventListener.Get(this[name]).Click(() => this.open(feature));
    }
    UIEventListener.Get(this.btn_fast).Click(() => this.canClickFast && this.onFastGame());
    this.scheduleOnce(() => {
      for (const group of this.edges()) this.rest.set(group, [group.x, group.y]);
    }, 0.2);
  }

  override reload(): void {
    if (!hub.scenceManager.isInHall()) {
      this.hide();
      return;
    }
    this.isLockCoinReFresh = false;
    this.canClickFast = false;
    this.scheduleOnce(() => {
      this.canClickFast = true;
    }, 1);
    hub.AudioHelper.Self?.playBGM('back');
    this.refresh('player', 'level', 'vip', 'fast', 'features', 'shop');
    run('tables');
    if (this.tempGuide) this.scheduleOnce(() => this.showSelGameGuide());
    for (const game of this.games) game.showLastRule();
    this.startAnimFiger();
  }

  // ---- what is shown

  private readonly refreshes: Record<Refresh, () => void> = {
    player: () => {
      const { name, head } = this.me;
      this.lbname.text = name;
      if (head) void this.showHead(head);
    },
    level: () => {
      const { account_level: level, account_exp: exp } = this.me;
      const part = levelProgress(level, exp);
      this.lb_level.text = `${level}级`;
      this.lvBar.progress = part;
      this.lvBarLabel.text = part >= 1 ? '100%' : `${dovTools.setPrent(part)}%`;
    },
    vip: () => {
      this.vipLB.text = `VIP${this.me.vip_level}`;
    },
    fast: () => {
      this.changci_id = hub.deskManager.gethallFastGame();
      const room = D.roomRule?.[this.changci_id];
      if (room) this.lb_fast.text = `${room.rulename} · ${room.roomname}`;
    },
    features: () => {
      const fresh = newlyUnlocked(this.me.account_level);
      for (const game of this.games) game.showLock(fresh);
      for (const [name, feature] of this.features()) this[name].active = this.isShown(name, feature);
    },
    secondCoin: () => void this.refreshSecondCoinTips(),
    // The answer comes as an event.
    shop: () => void hub.accountManager.getCanCharge(),
  };

  private refresh(...parts: Refresh[]): void {
    for (const part of parts) this.refreshes[part]();
  }

  private get me() {
    return hub.userManager.getLocalUserData(globalData.myUid);
  }

  /** Says what the first hand for the second currency brings. */
  private async refreshSecondCoinTips(): Promise<void> {
    this.extratips_6.active = false;
    const detail = await hub.activityManager.getSecondCoinDetailInfo(0);
    const { status, gift_id } = readJsonText(detail?.act_data) ?? {};
    const reward = D.rewardConfig[gift_id];
    if (!reward || status === 2 || !this.isValid) return;
    this.lbextratips_6.text = `首玩送${reward.reward_name}`;
    this.extratips_6.active = !globalData.isFirstGuide;
  }

  private async showHead(address: string): Promise<void> {
    const picture = await hub.assetHelper
      .load_remote_img(address, { ext: '.png' }, this.imghead.node)
      .catch(() => null);
    if (picture && this.isValid) this.imghead.picture = picture;
  }

  private features(): [FeatureName, Feature][] {
    return (Object.entries(FEATURES) as [FeatureName, Feature][]).filter(([name]) => this[name]);
  }

  private isShown(name: FeatureName, { switch: gate }: Feature): boolean {
    if (name === 'btn_teaching') return globalData.hasExchangeCode;
    if (name === 'btn_shop') return !!hub.accountManager.canCharge;
    if (name === 'btn_exchange') return !hub.accountManager.canCharge;
    if (name === 'btn_dress_call' && !globalData.dressSummon_IsOpen()) return false;
    return !gate || onOffManager.getOnff(gate);
  }

  private open(feature: Feature): void {
    if (!feature.unlock) feature.act();
    else this.ifUnlocked(feature.unlock, feature.act);
  }

  /** Runs `act` when the account's level has opened a feature; else says which level will. */
  ifUnlocked(id: number, act: () => void): void {
    if (onOffManager.checkFunctionOpen(id)) {
      onOffManager.setRecord(id);
      act();
      return;
    }
    const row = onOffManager.findUnlockLevel(id);
    hub.uiManager.getUiFrm('UiHallTip', (tip) => {
      tip.show();
      tip.setTitle('提示');
      tip.setMessage(typeof row === 'number' ? '账号未达到开启等级' : `该功能将在${row.level}级解锁`);
      tip.setBtnText('确定');
      tip.setCloseBtnShow(false);
    });
  }

  /** Shop or exchange, as paying is allowed. */
  @listen_method(EventName.on_get_can_charge_done)
  setShop(): void {
    for (const name of ['btn_shop', 'btn_exchange'] as const) this[name].active = this.isShown(name, FEATURES[name]);
  }

  // ---- into a game

  @listen_method(EventName.on_fastgame)
  onFastGame(): void {
    hub.deskManager.checkAndEnterGameByRoomId(this.changci_id);
  }

  enterGame(button: Node): void {
    enterGame(button.name, this);
    this.hideSelGameGuide();
  }

  /** A hand that points at the fast start: 2 s away, 3 s there. */
  startAnimFiger(): void {
    const show = (on: boolean) => () => {
      this.anim_node.active = on;
    };
    show(false)();
    tween(this.anim_node).delay(2).call(show(true)).delay(3).call(show(false)).forever().start();
  }

  // ---- the choice of the first game

  /** Waits until the hall is shown. */
  showSelGameGuide(): void {
    this.tempGuide = !this.node.active;
    if (this.node.active) this.guide.show();
  }

  get isGuiding(): boolean {
    return globalData.isFirstGuide && this.guide.isOpen;
  }

  hideSelGameGuide(): void {
    this.guide.hide();
  }

  setGuideBgMask(on: boolean): void {
    this.guide_bg.active = on;
  }

  set_role_active(on: boolean): void {
    this.rolespine.node.active = on;
  }

  // ---- what happens around the hall

  @listen_method(EventName.on_sys_login)
  async on_sys_login(): Promise<void> {
    hub.userManager.endFun = [];
    this.isLockCoinReFresh = false;
    run('activities', 'supplies');
    this.refresh('shop');
    await hub.userManager.getUserDetailedInfo({ target_user_id: globalData.myUid }, 0);
    if (!this.isValid) return;
    this.refresh('player', 'level', 'vip', 'fast', 'features', 'secondCoin');
    run('town', 'freeCoins');
    callPlayer();
  }

  @listen_method(EventName.on_reJoin_hall)
  on_reJoin_hall(popups = true): void {
    this.refresh('shop', 'vip', 'fast', 'secondCoin');
    run('activities', 'town', 'supplies', 'quiet', 'results', 'achievements', 'tables');
    if (popups) run('popups');
  }

  @listen_method(EventName.on_gold_to_hall)
  on_gold_to_hall(): void {
    this.refresh('shop', 'vip', 'secondCoin');
    run('activities', 'afterGame', 'supplies', 'freeCoins');
  }

  @listen_method(EventName.on_match_to_hall)
  on_match_to_hall(): void {
    run('activities', 'popups', 'supplies', 'freeCoins');
  }

  @listen_method(EventName.on_assistant_to_hall)
  on_assistant_to_hall(): void {
    run('activities', 'supplies', 'freeCoins');
  }

  @listen_method('refresh_freeact_btnstate')
  refresh_freeact_btnstate(): void {
    run('freeCoins');
  }

  @listen_method(EventName.on_act_scene_all_close)
  on_act_scene_all_close(): void {
    callPlayer();
  }

  @listen_method(EventAssistant.on_GetResult)
  on_GetResult(): void {
    run('results');
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(items: readonly number[]): void {
    if (items.includes(globalData.secondGoldID)) this.refresh('fast', 'secondCoin');
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: { uid: number; prop: string }): void {
    if (uid !== globalData.myUid || (!this.node.active && prop !== 'vip_level')) return;
    if (prop === 'gold_bean' && this.isLockCoinReFresh) this.isLockCoinReFresh = false;
    else this.refresh(...(BY_FIELD[prop] ?? []));
  }

  @listen_method(EventName.on_lock_coin_refresh)
  on_lock_coin_refresh(lock: boolean): void {
    this.isLockCoinReFresh = lock;
  }

  @listen_method('Show_MoreAct')
  Show_MoreAct(scene: number, more: boolean): void {
    if (scene === SCENE_TYPE.TYPE_5) this.activities.setMore(more);
  }

  @listen_method(EventName.on_uibase_event)
  on_uibase_event(kind: string, name: string): void {
    if (name === this.node.name || !FULL_SCREEN.includes(name)) return;
    if (kind === EventUIBase.on_ui_open) this.activities.onClick_ShowMore(false);
    if (kind !== EventUIBase.on_ui_close) return;
    this.refresh('features');
    this.playUIAnim();
  }

  private edges(): Node[] {
    return [this.top, this.left, this.right, this.down];
  }

  /** The edges slide in from outside. */
  playUIAnim(): void {
    if (!this.rest.size) return;
    for (const group of this.edges()) {
      const [x, y] = this.rest.get(group)!;
      const [dx, dy] = AWAY[group.name.replace('@', '') as keyof typeof AWAY];
      group.setPosition(x + dx, y + dy);
      tween(group).to(0.2, { x, y }).start();
    }
  }

  override onResize(): void {
    // Where the edges rest has changed with the screen.
    for (const group of this.edges()) if (group) this.rest.set(group, [group.x, group.y]);
  }
}
