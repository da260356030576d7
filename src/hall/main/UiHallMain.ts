import { AppConfig } from '../../core/config/AppConfig.ts';
import { currencyOfItem } from '../../core/config/currencies.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { AssistantUIType } from '../../core/constants/AssistantUIType.ts';
import { RoleData } from '../../core/constants/RoleData.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventAssistant, EventName, EventUIBase } from '../../core/events/EventName.ts';
import { SummonPhase } from '../../core/state/dress.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { getNumParms } from '../../core/tools/texts.ts';
import { app } from '../../engine/app.ts';
import { loadBeforeMusic } from '../../engine/assets/importDownloaded.ts';
import { loadsBelow, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import type { Node } from '../../engine/Node.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { me } from '../../services/player/me.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { UiEvent } from '../../ui/forms/UiFrmBase.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { iconOf } from '../../ui/kit/elements/basic.ts';
import { hasDot } from '../../ui/kit/elements/marks.ts';
import { showBackdrop } from '../start/hallScene.ts';
import { HAMMER_ITEM } from '../widgets/UserBeanComp.ts';
import { ActivityColumn } from './ActivityColumn.ts';
import { openAssistant } from './assistantTalk.ts';
import { closeGaps } from './cards.ts';
import { listenDebugKeys } from './debugKeys.ts';
import { slideIn } from './edges.ts';
import { enterGame } from './enterGame.ts';
import { FastStart, startTapping } from './FastStart.ts';
import { FEATURES, featureList, isShown, openFeature } from './features.ts';
import { GameButton } from './GameButton.ts';
import { GameGuide } from './GameGuide.ts';
import { COUNTERS, mainLayout } from './layout.ts';
import { newlyUnlocked } from './levels.ts';
import { MenuBar } from './MenuBar.ts';
import { PlayerPanel } from './PlayerPanel.ts';
import { BY_EVENT, BY_FIELD, ON_REJOIN, ON_SHOW } from './reactions.ts';
import { REFRESHES, type Refresh } from './refreshes.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiHallMain: UiHallMain;
  }
}

/** Width next to the hall's menu that the quick-start button and the margins need. */
const RESERVED_WIDTH = 402;
/**
 * Time after which the backdrop of the login screen is hidden, in seconds. The hall's own pictures have usually loaded
 * by then.
 */
const PICTURE_LOAD_TIME = 5;
/** How long the download of a table waits for the hall's pictures, in milliseconds. */
const PICTURE_TIMEOUT = 30_000;
/** Maximum time until the story for new players opens, in seconds. */
const STORY_TIMEOUT = 10;
/** Id of the red dot that adds up all free coins. */
const FREE_COINS_DOT = 28;

/** The hall's main screen, with the player, the games, the features and the quick-start button. */
@window('hall_main://UiHallMain', mainLayout)
export class UiHallMain extends formOf(mainLayout) {
  panel!: PlayerPanel;
  fastStart!: FastStart;
  games: GameButton[] = [];
  private guide!: GameGuide;
  private activities!: ActivityColumn;
  private menu!: MenuBar;
  /**
   * Whether the next change of the player's coins is a prize that is still being animated. The hall shows it only after
   * the animation.
   */
  private isLockCoinReFresh = false;
  /** Whether a new player has to be asked for their first game as soon as the hall is shown. */
  private tempGuide = false;
  private stops: Stop[] = [];

  override init(node: Node): void {
    super.init(node);
    hub.scenceManager.setHallbgVisible(false);
    this.createParts();
    hub.redPointHelper.setRedPointNode(FREE_COINS_DOT, this.freecoin_redPoint);
    this.listen();
    this.arrange();
    // Load the background for day or night now, so that the hall opens complete.
    void this.bg_spine.changeBg();
    // The background misses the login event if the login leads straight to a table.
    void this.bg_spine.applySavedScene();
    void this.showRole();
  }

  private createParts(): void {
    this.panel = new PlayerPanel(this);
    this.fastStart = new FastStart(this.lb_fast, this.anim_node);
    startTapping(this.hand);
    this.guide = new GameGuide({
      root: this.newplayerGuideRoot,
      layer: this.guideLayer,
      games: this.btns_right,
      countdown: this.auto_game,
    });

    this.activities = new ActivityColumn({
      features: this.features,
      beside: this.activityBeside,
      back: this.activityBack,
      view: this.mask_activel,
      strip: this.activeBtnArr,
      arrow: this.btn_moreact,
    });

    this.menu = new MenuBar({
      bar: this.btns_bl_1,
      moreButton: this.btn_more,
      panel: this.more_panel,
      overflow: this.more_list,
    });
    for (const game of this.btns_right.children) {
      const row = D.btnEntry[getNumParms(game.name)];
      // A game without a row isn't offered on this server.
      game.active = !!row;
      if (row) this.games.push(new GameButton(game, row, () => this.room_click(game.name)));
    }
    closeGaps(this.btns_right.children);
  }

  private listen(): void {
    for (const [buttonName, feature] of featureList) {
      UIEventListener.Get(this[buttonName]).Click(() => openFeature(feature));
    }
    // This hint asks the player to tap the assistant.
    UIEventListener.Get(this.assistanttips).Click(() => openFeature(FEATURES.btn_assistant));
    for (const part of [this.btn_fast, this.hand]) UIEventListener.Get(part).Click(() => this.fastStart.tap());
    UIEventListener.Get(this.guideBackground).Click(() => this.hideSelGameGuide());

    for (const [event, refreshes] of BY_EVENT) {
      this.stops.push(eventMananger.AddListener(event, () => this.refresh(...refreshes)));
    }
    if (import.meta.env?.MODE !== 'production' && AppConfig.DEBUG) this.stops.push(listenDebugKeys());
    this.stops.push(app.resized.on(() => this.arrange()));
  }

  override unload(): void {
    super.unload();
    for (const stop of this.stops) stop();
  }

  override reload(): void {
    if (!hub.scenceManager.isInHall()) {
      this.hide();
      return;
    }

    this.isLockCoinReFresh = false;
    this.refresh(...ON_SHOW);
    this.startAnimFiger();
    this.fastStart.disableBriefly();
    // On a slow connection, the music alone takes 20 seconds.
    loadBeforeMusic(this.downloadNextTable());
    hub.AudioHelper.Self?.playBGM('back');

    if (this.tempGuide) this.scheduleOnce(() => this.showSelGameGuide());
    this.scheduleOnce(() => showBackdrop(false), PICTURE_LOAD_TIME);
    // The red dots of hidden entries are checked every second.
    this.schedule(this.showHiddenDots, 1);
  }

  /** Downloads the table behind the quick-start button, but only once the hall has all of its pictures. */
  private async downloadNextTable(): Promise<void> {
    await waitForLoads(loadsBelow(this.node), PICTURE_TIMEOUT);
    await this.fastStart.downloadTable();
  }

  override onUncovered(): void {
    this.activities.onClick_ShowMore(false);
    this.reload();
    slideIn([
      { group: this.top, fromY: 300 },
      { group: this.left, fromX: -300 },
      { group: this.right, fromX: 900 },
      { group: this.down, fromY: -300 },
    ]);
  }

  /**
   * Refreshes parts of the hall. If one fails, for example because of a mistake in a configuration table, this is
   * logged, and the others still work. Otherwise, players couldn't get past the login.
   */
  refresh(...refreshes: Refresh[]): void {
    for (const name of refreshes) {
      try {
        REFRESHES[name](this);
      } catch (error) {
        log.error('refreshing the hall', name, error);
      }
    }
  }

  /** Greys out the games and features that the account's level hasn't unlocked. */
  showLocks(): void {
    const { account_level: level } = me();
    const unlocked = newlyUnlocked(level);
    const tipText = D.accountLevel[level]?.unlockDes ?? '';
    for (const game of this.games) game.showLock(unlocked, tipText);

    for (const [buttonName, { unlock }] of featureList) {
      // Most features are available at every level.
      if (!unlock) continue;
      iconOf(this[buttonName]).grey = !onOffManager.checkFunctionOpen(unlock);
    }
  }

  showButtons(): void {
    for (const [buttonName, feature] of featureList) this[buttonName].active = isShown(feature);
    // Hammers are only used in the town.
    this.counters.counterOf(HAMMER_ITEM)!.active = this.btn_town.active;

    // The button for the newest skins has one icon while they can be won, and another one while they are sold.
    const summonPhase = globalData.dressSummon_IsOpen()?.style;
    this.btn_dressicon.active = summonPhase === SummonPhase.DRAW;
    this.btn_dressshop.active = summonPhase === SummonPhase.SHOP;

    this.arrange();
  }

  private arrange(): void {
    const safeWidth = app.size.width - app.notch.left - app.notch.right;
    this.menu.arrange(safeWidth - RESERVED_WIDTH);
    const visibleFeatures = this.features.children.filter(({ active }) => active);
    this.activities.setFeatureCount(visibleFeatures.length);
    this.fitCounters(safeWidth - app.corner.width);
  }

  /**
   * Shrinks the player's currencies if the platform's own button in the corner leaves too little room. Otherwise, they
   * would cover the player's name.
   */
  private fitCounters(width: number): void {
    const missingSpace = Math.max(0, app.design.width - width);
    const scale = 1 - missingSpace / COUNTERS.width;
    this.counters.node.setScale(scale);
    // The right end stays next to the button for mail.
    this.counters.node.x = COUNTERS.x + missingSpace / 2;
  }

  private readonly arrangeActivities = (): void => this.activities.refresh();

  /** A red dot on a hidden entry also shows on the button that opens it. */
  private readonly showHiddenDots = (): void => {
    this.moreact_redPoint.active = this.activities.hidden.some(hasDot);
    this.more_redPoint.active = this.more_list.children.some(hasDot);
  };

  // ---- called from other modules

  /** Updates the VIP level on the screen. Not called at present. */
  setVip(): void {
    this.refresh('vip');
  }

  /** Points at the quick-start button until a window opens. */
  startAnimFiger(): void {
    this.fastStart.startPointing();
  }

  /** Lets a new player choose their first game as soon as the hall is shown. */
  showSelGameGuide(): void {
    this.tempGuide = !this.node.active;
    if (this.node.active) this.guide.show();
  }

  hideSelGameGuide(): void {
    this.guide.hide();
  }

  /**
   * Darkens the hall until the story for new players has ended. If the story doesn't open, the darkness ends after a
   * while.
   */
  setGuideBgMask(isDark: boolean): void {
    this.guide_bg.active = isDark;
    // On a slow connection, the open story is still loading its pictures, and the hall would be visible through it.
    const isStoryOpen = () => hub.uiManager.getUIVisible('uiHallStoryGuide');
    if (isDark) this.scheduleOnce(() => this.setGuideBgMask(isStoryOpen()), STORY_TIMEOUT);
  }

  private async showRole(): Promise<void> {
    const { spine, aniname } = RoleData.juese_nv;
    const isCurrent = trackLatest(this.rolespine);
    const figure = await hub.assetHelper.load_res(spine, 'skeleton');
    if (!figure || !isCurrent()) return;
    this.rolespine.figure = figure;
    this.rolespine.play(aniname.daiji, true);
  }

  /**
   * Shows the usual figure next to the games, or hides it if the scene has a figure of its own. If assistants are
   * available, the player's own assistant is shown instead, in every scene.
   */
  set_role_active(isVisible: boolean): void {
    const hasAssistant = hub.assistantManager.isOpen;
    const isUsualFigureVisible = isVisible && !hasAssistant;
    this.rolespine.node.active = isUsualFigureVisible;
    this.role_tips.active = isUsualFigureVisible;
    this.assistantComp.node.active = hasAssistant;
  }

  private room_click(buttonName: string): void {
    const isChoosingFirstGame = globalData.isFirstGuide && this.guide.isOpen;
    enterGame(buttonName, isChoosingFirstGame);
    this.hideSelGameGuide();
  }

  // ---- events that need more than a refresh of the hall

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    hub.userManager.endFun = [];
    this.isLockCoinReFresh = false;
  }

  @listen_method(EventName.on_reJoin_hall)
  on_reJoin_hall(popups = true): void {
    if (popups) this.refresh('popups');
    this.refresh(...ON_REJOIN);
  }

  @listen_method(EventName.on_lock_coin_refresh)
  on_lock_coin_refresh(lock: boolean): void {
    this.isLockCoinReFresh = lock;
    if (!lock && this.node.active) this.refresh(...BY_FIELD.gold_bean!);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid, prop }: UserChange): void {
    if (uid !== globalData.myUid) return;

    // While the hall is hidden, only the VIP level is updated. Everything else is refreshed when the hall is shown
    // again.
    const isUpdated = this.node.active || prop === 'vip_level';
    if (!isUpdated) return;

    const isPrizeAnimated = prop === 'gold_bean' && this.isLockCoinReFresh;
    if (isPrizeAnimated) {
      this.isLockCoinReFresh = false;
      return;
    }

    const outdatedParts = BY_FIELD[prop] ?? [];
    this.refresh(...outdatedParts);
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(items: readonly number[]): void {
    const hasBalanceChanged = items.some((item) => currencyOfItem(item).ruletype !== undefined);
    if (hasBalanceChanged) this.refresh('fast', 'secondCoin');
  }

  @listen_method('update_AchieveRed')
  update_AchieveRed(on: boolean): void {
    this.achieve_redp.active = on;
  }

  /** The activity bar sends this event for each of its buttons, so the buttons are only arranged in the next frame. */
  @listen_method('Show_MoreAct')
  Show_MoreAct(scene: number): void {
    if (scene === SCENE_TYPE.HALL) this.scheduleOnce(this.arrangeActivities);
  }

  @listen_method(EventAssistant.on_Click)
  on_AssistantClick(place: number): void {
    if (place !== AssistantUIType.Hall) return;
    openAssistant();
    this.refresh('assistantHint');
  }

  @listen_method(EventName.on_uibase_event)
  on_uibase_event(...[kind, windowName, button]: UiEvent): void {
    const isOwnEvent = windowName === this.node.name;
    if (isOwnEvent) {
      if (kind === EventUIBase.on_ui_click) this.onButtonTapped(button);
      return;
    }

    if (!this.node.active) return;

    // The hand at the quick-start button disappears when a window opens, and returns when one closes.
    if (kind === EventUIBase.on_ui_open) this.fastStart.stopPointing();
    if (kind === EventUIBase.on_ui_close) this.startAnimFiger();
  }

  private onButtonTapped(button: string): void {
    // Close the other panel, so that only one is open at a time.
    if (button === this.btn_more.name) this.activities.onClick_ShowMore(false);
    else this.menu.setOpen(false);
  }
}
