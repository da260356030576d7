import { RoleData, type RoleRow } from '../../core/constants/RoleData.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { BfStatus } from '../../core/state/BfStatus.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { sexGetRoleId } from '../../core/tools/texts.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { PlatformAccount } from '../../hall/me/profile/PlatformAccount.ts';
import { danTag } from '../../hall/rooms/dan/danBadge.ts';
import { hub } from '../../hub.ts';
import { allowPay } from '../../services/pay/allowPay.ts';
import { showPerson } from '../../services/player/showPlayer.ts';
import type { UserChange, UserData } from '../../services/player/UserData.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { group, image, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { headFrame } from '../../ui/kit/elements/headFrame.ts';
import { tab, tabs } from '../../ui/kit/elements/inputs.ts';
import { nick } from '../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../ui/kit/elements/scroll.ts';
import { darkPanel, rowCard } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { showVip } from '../screens/showVip.ts';
import { showBestHand } from './handTiles.ts';
import { nameAtTable } from './playerProfile.ts';
import { loadPlayerRecord, rulesOfGame } from './playerRecord.ts';
import { showDanOf } from './showDanOf.ts';
import { addThrowableItems } from './thingCell.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameUserInfo: UiGameUserInfo;
  }
}

const HEAD_SIZE = 104;
const ROLES: Record<string, RoleRow | undefined> = RoleData;
/** Vertical position of the box with the player's results, without and with tabs above it. */
const [CARD_Y, CARD_Y_WITH_TABS] = [-12, -28];
const TAB_SIZE = [150, 38] as const;
const TAB_GAP = 8;
/** Maximum width of all tabs together. If they need more, they are scaled down. */
const MAX_TABS_WIDTH = 686;

const factCaption = (words: string, x: number) => text(words, { at: [x, 50], fontSize: 20, color: INK.second });
const figure = (x: number) => text('', { at: [x, 14], fontSize: 30, weight: 900 });

const layout = dialog(
  { size: [900, 600], title: '玩家信息' },
  {
    'head@Sprite': image('art://face-01', { at: [-352, 136], size: [HEAD_SIZE, HEAD_SIZE] }),
    'frame@Skeleton': headFrame({ at: [-352, 136], size: [HEAD_SIZE, HEAD_SIZE] }),
    'lb_name@Label': nick(280, { at: [-270, 168], anchor: [0, 0.5], fontSize: 30, weight: 700 }),
    facts: autoLayout(
      { at: [-270, 132], anchor: [0, 0.5], layout: { spacingX: 14 } },
      {
        'vipspr@Sprite': image(null, { size: [58, 24], hidden: true }),
        'account@Label': text('', { fontSize: 22, color: INK.second }),
      },
    ),
    'ip_address@Label': text('', { at: [-270, 100], anchor: [0, 0.5], fontSize: 20, color: INK.faded }),
    'danInfo@': danTag({ at: [104, 128], color: INK.second, hidden: true }),
    coin: image('art://item-coin', { at: [60, 168], size: [32, 32] }),
    'lb_coins@Label': text('', { at: [82, 168], anchor: [0, 0.5], fontSize: 26, weight: 700 }),
    'btn_record@': btn('战绩', { at: [330, 140], size: [150, 60] }),
    'game_group@ToggleContainer': tabs([], { at: [-270, 80], size: TAB_SIZE }),
    'historical@': rowCard(
      { at: [0, CARD_Y], size: [820, 170] },
      {
        'played@': group(
          {},
          {
            hands: factCaption('对局', -310),
            'total_count@Label': figure(-310),
            rate: factCaption('胜率', -150),
            'win_rate@Label': figure(-150),
          },
        ),
        'greatest@': group(
          {},
          {
            most: factCaption('最高倍数', 30),
            'max_bei@Label': figure(30),
            kind: factCaption('最大牌型', 250),
            'max_fan@Label': text('', { at: [250, 14], size: [230, 36], fontSize: 24, weight: 700, fit: 'shrink' }),
          },
        ),
        'handCards@': autoLayout({ at: [0, -44], layout: { spacingX: 0 } }, {}),
      },
    ),
    // In friend rooms, an animated figure is shown instead of the player's results.
    'role@Skeleton': skeleton(null, { at: [0, -28], scale: 0.44, hidden: true }),
    'interaction@': darkPanel(
      { at: [0, -186], size: [820, 128] },
      {
        'things@ScrollView': scroll(
          { size: [796, 116], horizontal: true },
          { 'face_content@': autoLayout({ layout: { spacingX: 10 } }, {}) },
        ),
        'bg_mask@': group({ hidden: true }, { words: text('对局开始后可以互动', { fontSize: 24, color: INK.cream }) }),
      },
    ),
    'btn_vip@': btn('贵族特权', { at: [0, -186], size: [240, 76], color: 'jade', hidden: true }),
    'async_wechat@': btn('同步头像昵称', { at: [270, -186], size: [220, 56], color: 'jade', hidden: true }),
    'btnClose@': closeBtn(),
  },
);

/** Players can throw items at each other until the hand ends; in friend rooms, not before the first hand. */
function canThrowItems(): boolean {
  const { bfStatus, deskStateType } = globalData;
  const isWaitingForPlayers = globalData.isAmongFriends() && bfStatus !== BfStatus.playing;
  return deskStateType !== DeskState.over && !isWaitingForPlayers;
}

/** How far the number of hands and the win rate move to the right if the player's best results are unknown. */
const CENTER_SHIFT = 230;

/** Profile of a player: their details, their results in this game, and the items that can be thrown at them. */
@window('ui_game_base://UiGameUserInfo', layout)
export class UiGameUserInfo extends formOf(layout) {
  private cur_uid = 0;
  private platform!: PlatformAccount;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_vip).Click(() => {
      this.hide();
      showForm('UiHallGuiZuVip');
    });

    this.platform = new PlatformAccount(this.async_wechat);
    this.game_group.chosen.on((_, index) => void this.showRecord(rulesOfGame()[index]?.ruleid));
    UIEventListener.Get(this.btn_record).Click(() => {
      this.hide();
      showForm('UiGoldRecord', { target_user_id: this.cur_uid });
    });
  }

  override reload({ uid = 0 }: { uid?: number } = {}): void {
    if (uid <= 0) return;

    this.cur_uid = uid;
    const isOwn = uid === globalData.myUid;
    const canThrow = canThrowItems();

    // In friend rooms, a figure is shown instead of the player's results.
    const isFriendRoom = globalData.isAmongFriends();
    this.historical.active = !isFriendRoom;
    this.role.node.active = isFriendRoom;

    // Below, other players' profiles have items to throw. The player's own profile has a button instead.
    this.interaction.active = !isOwn;
    this.btn_vip.active = isOwn && allowPay();
    this.bg_mask.active = !canThrow;
    this.face_content.active = canThrow;

    this.showPlayer(hub.userManager.getLocalUserData(uid));
    void this.loadDetails(uid);

    if (isFriendRoom) {
      this.showRuleTabs([]);
    } else {
      const rules = rulesOfGame();
      this.showRuleTabs(rules);
      this.hideRecord();
      void this.showRecord(rules[0]?.ruleid);
    }

    void showDanOf(this.danInfo, uid, this.trackOpening());
    if (!isOwn && canThrow) void this.showThrowableItems(uid);
  }

  /**
   * On mini-game platforms, the platform places its own button over a button of this window. It is only shown after the
   * opening animation, when the window no longer moves.
   */
  override onPlayShowEnd(): void {
    this.platform.show(this.cur_uid === globalData.myUid);
  }

  override onPlayHideEnd(): void {
    this.platform.hide();
  }

  override onDestroy(): void {
    this.platform.hide();
    super.onDestroy();
  }

  private async loadDetails(uid: number): Promise<void> {
    const isCurrent = this.trackOpening();
    // Coins change with each hand, so earlier details are out of date.
    const player = await hub.userManager.getUserDetailedInfo({ target_user_id: uid }, 0);
    if (isCurrent()) this.showPlayer(player);
  }

  /**
   * Shows the items that can be thrown at the player. They are centered, or start at the left if they don't all fit.
   * Hides the panel if the request failed.
   */
  private async showThrowableItems(uid: number): Promise<void> {
    const { things, face_content: row } = this;
    const isCurrent = this.trackOpening();

    // Remove the previous player's items, because they would be thrown at that player.
    row.removeChildren();
    await addThrowableItems(row, { uid, noMoneyText: '钻石不足', onThrown: () => this.hide() }, isCurrent);
    if (!isCurrent()) return;

    this.interaction.active = row.children.length > 0;
    fitToRow(things, row);
    row.x = transformOf(things.content!).width / 2;
    things.scrollTo({ x: 0 });
  }

  /**
   * Shows a tab for each rule set of the game, because the player's results are counted separately for each. A game
   * with a single rule set has no tabs.
   */
  private showRuleTabs(rules: readonly { rulename: string }[]): void {
    const { node } = this.game_group;
    const hasTabs = rules.length > 1;
    const rulesWithTab = hasTabs ? rules : [];
    const [tabWidth] = TAB_SIZE;
    const tabSpacing = tabWidth + TAB_GAP;

    node.removeChildren();
    for (const [index, { rulename }] of rulesWithTab.entries()) {
      const centerX = index * tabSpacing + tabWidth / 2;
      const isChosen = index === 0;
      buildNode(tab(rulename, { at: [centerX, 0], size: TAB_SIZE, isChosen, fontSize: 20 }), `${index}`, node);
    }

    // If the tabs are too wide together, all of them become smaller.
    const neededWidth = rulesWithTab.length * tabSpacing;
    node.setScale(Math.min(1, MAX_TABS_WIDTH / neededWidth));
    this.game_group.refresh();

    this.historical.y = hasTabs ? CARD_Y_WITH_TABS : CARD_Y;
  }

  /** Hides the results, because they are still loading, or because the request for them failed. */
  private hideRecord(): void {
    this.played.active = this.greatest.active = false;
    showBestHand(this.handCards, null);
  }

  private async showRecord(ruleId = 0): Promise<void> {
    const isCurrent = this.trackOpening('record');
    const record = await loadPlayerRecord(this.cur_uid, ruleId);
    if (!isCurrent()) return;

    if (record === undefined) {
      this.hideRecord();
      return;
    }

    // Players without a record have played no hands.
    const { hands = 0, winRate = '0%', highestMultiplier = 0, bestHand = null } = record ?? {};
    this.played.active = true;
    this.total_count.text = `${hands}`;
    this.win_rate.text = winRate;

    // If the best results are unknown, the other numbers are centered.
    const areBestResultsKnown = highestMultiplier !== null;
    this.greatest.active = areBestResultsKnown;
    this.played.x = areBestResultsKnown ? 0 : CENTER_SHIFT;

    this.max_bei.text = `${highestMultiplier}倍`;
    this.max_fan.text = bestHand?.txt || '暂无';
    showBestHand(this.handCards, bestHand);
  }

  private showPlayer(player: UserData): void {
    this.lb_name.text = nameAtTable(player);
    showVip(this.vipspr, player.uid);

    const { account_level: accountLevel, city_grade: townLevel } = player;
    const townText = townLevel > 0 ? `   小镇:${townLevel}级` : '';
    this.account.text = `等级:${accountLevel}${townText}`;
    this.lb_coins.text = dovTools.format(player.gold_bean);

    const region = player.ip_address || '未知';
    this.ip_address.text = globalData.isAmongFriends() ? `网协归属地：${region}` : '';

    void globalData.setUserHeadframe(player.head_frame, this.frame);
    void showPerson(player, { head: this.head });
    if (this.role.node.active) void this.showRole(player.sex);
  }

  private async showRole(sex: number): Promise<void> {
    const { spine, aniname } = ROLES[sexGetRoleId(sex)] ?? RoleData[1];
    const isCurrent = this.trackOpening('role');
    const figure = await hub.assetHelper.load_res(spine, 'skeleton');
    if (!figure || !isCurrent()) return;

    this.role.figure = figure;
    this.role.play(aniname.daiji, true);
  }

  @listen_method(EventName.on_user_change)
  on_user_change({ uid }: UserChange): void {
    if (uid === this.cur_uid && this.node.active) this.showPlayer(hub.userManager.getLocalUserData(uid));
  }
}
