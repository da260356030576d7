/*
 * Builds the start screen and connects its cards, page bar and corner buttons to the windows and
 * scenes they open. `init` wires the buttons once, and `reload` brings the player back to a
 * neutral state: it ends the running hand, leaves the friend room, refreshes what the screen shows
 * and clears the board if there is one. Several of these steps are requests that nobody waits for,
 * so their results appear after the screen does. `renew` repeats only the loading that a lost
 * connection may have prevented.
 */
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../core/config/OnOffType.ts';
import { GAME_ID } from '../../../core/constants/GAME_ID.ts';
import { GameScence } from '../../../core/constants/GameScence.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { TenSeason } from '../../../core/wire/hall/makeTenPages.ts';
import type { Node } from '../../../engine/Node.ts';
import { activityStrip } from '../../../hall/activities/bars/strip.ts';
import { barEntry, withCountDot } from '../../../hall/main/featureButtons.ts';
import { ENTRY } from '../../../hall/main/MenuBar.ts';
import { hallBg } from '../../../hall/widgets/HallBgComp.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { dim, image, screen, title } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { dot } from '../../../ui/kit/elements/marks.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { COLORS, modeCard } from '../../shared/modeCard.ts';
import { barButton, pageBar } from '../../shared/pageBar.ts';
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import { offerSavedLevel } from '../board/savedLevel.ts';
import { danBadge } from '../pages/dan/DanBadge.ts';
import { offerToShare, SHARE } from '../versus/shareButton.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlStart: c10ttlStart;
  }
}

const HELP_ID = 8013;

/** The other pages of the game, in the order in which the bar shows them. */
const PAGES = [
  { name: 'c10ttlGuide', label: '教学', icon: 'menu-records' },
  { name: 'c10ttlDress', label: '装扮', icon: 'menu-wardrobe' },
  { name: 'c10ttlShop', label: '商店', icon: 'menu-shop' },
  { name: 'c10ttlTaskCenter', label: '任务', icon: 'menu-tasks' },
  { name: 'c10ttlAchieve', label: '成就', icon: 'item-medal-gold' },
  { name: 'c10ttlDanRank', label: '段位榜', icon: 'menu-ranks' },
] as const;

/** Creates the button for a page of the game. The button for skins also shows how many skins are new. */
function pageEntry({ name, label, icon }: (typeof PAGES)[number]) {
  const entry = barEntry(label, image(`art://${icon}`, { at: [0, 16], size: [62, 62] }));
  return name === 'c10ttlDress' ? withCountDot(entry, 'c10_dress', { at: [34, 36] }) : entry;
}

type PageName = (typeof PAGES)[number]['name'];
/**
 * Builds one layout key for each page, so `c10ttlShop` becomes `c10ttlShop@` and its button can be
 * reached as `this.c10ttlShop`. `Object.fromEntries` loses the exact keys, and the cast restores
 * them for the type checker.
 */
const pageEntries = Object.fromEntries(PAGES.map((page) => [`${page.name}@`, pageEntry(page)])) as {
  [Name in PageName as `${Name}@`]: ReturnType<typeof pageEntry>;
};

/**
 * Anchored at the middle of its top edge, so `top` in `edge` fixes where the column begins and a
 * different `height` only moves its lower end.
 */
const activityColumn = (scene: number, height: number, edge: NodeProps['edge']) =>
  activityStrip({ scene, kind: 'column', size: [92, height], anchor: [0.5, 1], edge });

/**
 * The width of the menu panel follows `PAGES`: six entries of `ENTRY.width` plus 24 to spare.
 * Another page widens it by one entry, so check that it still fits beside the badge.
 */
const layout = screen({
  'bg@HallBgComp': hallBg,
  shade: dim(0.25),
  logo: title('凑 十', { at: [0, 232], fontSize: 76 }),
  cat: image('art://cat-greeting', { at: [-500, -150], size: [250, 250] }),
  cards: autoLayout(
    { at: [60, -40], layout: { spacingX: 30 } },
    {
      'btn_ordinary@': modeCard({
        name: '普通模式',
        words: '从简单到摩天塔',
        icon: 'art://game-ten',
        colors: COLORS.red,
      }),
      'btn_rank@': modeCard({
        name: '排位模式',
        words: '竞速 · 积分',
        icon: 'art://game-trophy',
        colors: COLORS.gold,
      }),
      'btn_fight@': modeCard({
        name: '双人对战',
        words: '与玩家一较高下',
        icon: 'art://game-friends',
        colors: COLORS.blue,
      }),
    },
  ),
  'badge@c10ttlDanBadge': danBadge({ at: [-500, -306] }),
  menu: darkPanel(
    { size: [PAGES.length * ENTRY.width + 24, ENTRY.height], at: [60, 0], edge: { bottom: 10 }, radius: 22 },
    { pages: autoLayout({ layout: { spacingX: 0 } }, pageEntries) },
  ),
  ...pageBar,
  'btn_share@': barButton('art://glyph-share', 3),
  'btn_xxl@': btn('麻将消消乐', { size: [230, 66], fontSize: 28, color: 'jade', edge: { right: 24, top: 92 } }),
  'activeBtnArr@': activityColumn(SCENE_TYPE.MAKE_TEN_RIGHT, 400, { right: 30, top: 178 }),
  'leftBtnArr@': activityColumn(SCENE_TYPE.MAKE_TEN_LEFT, 280, { left: 30, top: 96 }),
});

/** Start screen of the make-ten game, which leads to all of its modes. It is created before the board exists. */
@window('ui_c10ttl://c10ttlStart', layout)
export class c10ttlStart extends formOf(layout) {
  /**
   * The two dots are built in `init` instead of the layout, and start hidden.
   */
  task_redPoint!: Node;
  achieve_redPoint!: Node;

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_ordinary).Click(() => showForm('c10ttlSelectCustoms'));
    UIEventListener.Get(this.btn_rank).Click(() => showForm('c10ttlSelectRankMode'));
    UIEventListener.Get(this.btn_fight).Click(() => this.fight());
    // The `!` asserts that `GameScence` has an entry for this game. Without one, undefined would
    // be passed on and the compiler wouldn't notice.
    UIEventListener.Get(this.btn_xxl).Click(() => void hub.scenceManager.enter_thirdGame(GameScence[GAME_ID.mjxxl]!));

    // Works because the button fields carry the names of the pages. A new entry in `PAGES` gets
    // its button and click from that alone, but its name must also be a window that `showForm`
    // accepts.
    for (const { name } of PAGES) UIEventListener.Get(this[name]).Click(() => this.openPage(name));
    // This switch is read once, when the screen is built, whereas `reload` reads the one for
    // `btn_xxl` each time.
    this.c10ttlShop.active = onOffManager.getOnff(OnOffType.endlessshop_open);

    // Adds the dot as a child of the page's button, at the same offset as the count dot of the
    // skins page.
    const addDot = (page: Node) => buildNode(dot({ at: [34, 36], hidden: true }), 'dot', page);
    this.task_redPoint = addDot(this.c10ttlTaskCenter);
    this.achieve_redPoint = addDot(this.c10ttlAchieve);

    UIEventListener.withSharedCooldown(this.btn_back).Click(() => hub.scenceManager.exit_thirdGGame());
    UIEventListener.Get(this.btn_help).Click(() => showHelp(HELP_ID));
    UIEventListener.Get(this.btn_setting).Click(() => showForm('c10ttlSetting'));
    offerToShare(this.btn_share, this, SHARE.game);
  }

  /**
   * The guide replaces the start screen; the other pages open while it stays visible.
   */
  private openPage(name: PageName): void {
    showForm(name);
    if (name === 'c10ttlGuide') this.hide();
  }

  /** Opening this screen also ends whatever was being played. */
  override reload(): void {
    globalData.endHand();
    globalData.leaveFriendRoom();
    // These windows stay open when the connection drops, and would cover the next game.
    for (const page of ['c10ttlEndlessMatching', 'c10ttlBfReadyView'] as const) hub.uiManager.HideFrm(page, false);

    // From here to the season, `reload` starts requests without waiting for them, so a slow or
    // failed one doesn't hold up clearing the board below.
    hub.GC10ttlService.refreshStrength();
    this.btn_xxl.active = onOffManager.getOnff('xxl_newgame_open');
    this.loadActivities();
    void this.badge.setInfo(globalData.myUid);
    void this.showSeason();

    // The board is cleared last, because this may end in an offer to resume a saved level, which
    // should come after the old hand and room have been left.
    if (globalData.c10_GameDesk) this.clearBoard(globalData.c10_GameDesk);
  }

  /** Also loads the player's dan if it is missing because the screen was opened while the connection was lost. */
  override renew(): void {
    this.loadActivities();
    if (!this.badge.node.active) void this.badge.setInfo(globalData.myUid);
  }

  /**
   * The two scenes must match those given to the activity columns in the layout.
   */
  private loadActivities(): void {
    void hub.activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_RIGHT);
    void hub.activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_LEFT);
  }

  private clearBoard(board: c10ttlGameDesk): void {
    const { game_Data } = board;
    // Read before the resets below, which clear the fight and network modes and could change the
    // answer.
    const wasAgainstOthers = game_Data.isAgainstOthers;

    // The reset comes first and the modes are set to `NONE` after it, so the board ends up
    // belonging to no mode whatever `init` leaves in them.
    board.init();
    game_Data.leaveTower();
    game_Data.game_mode = C10TTL_MODE.NONE;
    game_Data.fight_mode = C10TTL_MODE.NONE;
    game_Data.net_mode = C10TTL_NETWORK.NONE;

    // A challenge from another player can interrupt a level that the player has already paid for, so offer to continue
    // that level.
    if (wasAgainstOthers) offerSavedLevel(board);
  }

  /** Shows once how the last season ended for the player. */
  private async showSeason(): Promise<void> {
    const isCurrent = this.trackOpening();
    const season = await hub.c10ttlDanManager.pullNewSeason();
    // If the screen was closed during the request, this returns before `newSeason` is cleared, so
    // the news isn't discarded without having been shown.
    if (!season || !isCurrent()) return;
    hub.c10ttlDanManager.newSeason = null;
    showForm('c10ttlNewSeason', 0, season as TenSeason);
  }

  /**
   * With the switch on, the player chooses the kind of match in another window and this screen
   * stays open. With it off, the player goes straight to a fight room, and the callback hides this
   * screen.
   */
  private fight(): void {
    if (onOffManager.getOnff(OnOffType.endless_open)) showForm('c10ttlNetPlay');
    else hub.deskManager.checkAndEnterGameC10ttlByRoomId(C10TTL_MODE.FIGHT, () => this.hide());
  }
}
