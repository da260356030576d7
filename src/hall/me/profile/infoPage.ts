/*
 * Builds the profile's first tab: portrait, name, sex, totals and four progress cards, with the
 * controls for editing one's own data. `show` first draws what the user manager holds locally and
 * then, if it has to load, starts four independent requests that fill in the rest. Each of them
 * drops its response if a newer request of the same kind has started. Edits are sent with
 * `changeProfile`; afterwards the page closes the input or redraws itself from the local data.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import { onOffManager } from '../../../core/config/OnOffManager.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { BubbleSide, commonPropToast } from '../../../core/tools/bubbles.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { showNoReply } from '../../../core/tools/errorMessages.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { hub } from '../../../hub.ts';
import { showQuestion } from '../../../net/questions.ts';
import { bestGrade, danView } from '../../../services/dan/danView.ts';
import { allowPay } from '../../../services/pay/allowPay.ts';
import { RewardHint } from '../../../services/player/AccountManager.ts';
import { me } from '../../../services/player/me.ts';
import { showPerson } from '../../../services/player/showPlayer.ts';
import { ChangeOf } from '../../../services/player/UserService.ts';
import { NO_SOUND, UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, image, text } from '../../../ui/kit/elements/basic.ts';
import { btn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { headFrame } from '../../../ui/kit/elements/headFrame.ts';
import { input, tabs } from '../../../ui/kit/elements/inputs.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { showDanIcon } from '../../rooms/dan/danBadge.ts';
import { LEVEL_REWARD } from '../accountLevel/UiAccountLevelReward.ts';
import { changeProfile } from './changeOwn.ts';
import { ownHeads } from './heads.ts';
import { accountProgress, danProgress, type Town, townProgress, vipProgress } from './ladders.ts';
import { INLINE_RULES, NAME_LENGTH, nameError } from './nameRules.ts';
import type { Page } from './Page.ts';
import { PlatformAccount } from './PlatformAccount.ts';
import { overallStats } from './played.ts';
import { progressCard, showProgress } from './rungCard.ts';

/**
 * Shared by the portrait, its frame and the tap area over them, so that the three stay the same
 * size.
 */
const HEAD = 116;
/**
 * Where the lines with the name, the id and the region start. The tabs for the sex are placed by
 * their centre: two tabs of 64 and a gap of 8 are 136 wide, hence the offset of 68.
 */
const LEFT = -236;
/** How long the bubble with the next level's reward is shown, in seconds. */
const BUBBLE_TIME = 2;
/**
 * The tabs for the sex are in the order of these values: tab 0 is sex 1, tab 1 is sex 2.
 */
const MALE = 1;

const captionText = (words: string, y: number) => text(words, { at: [300, y], fontSize: 20, color: INK.second });
const valueText = (y: number) => text('', { at: [300, y], fontSize: 32, weight: 900 });

/**
 * The page starts hidden, and the window shows it when its tab is chosen. Both buttons for copying
 * the external account have the same place, and `PlatformAccount` decides which of them appears.
 * `editNameMask` is larger than the window, so that a tap anywhere beside the input ends the
 * editing.
 */
export const infoPage = group(
  { hidden: true },
  {
    who: card(
      { at: [0, 140], size: [852, 212] },
      {
        'imghead@Sprite': image('art://face-01', { at: [-334, 6], size: [HEAD, HEAD] }),
        'icon_Frame@Skeleton': headFrame({ at: [-334, 6], size: [HEAD, HEAD] }),
        'bghead@': group({ at: [-334, 6], size: [HEAD, HEAD] }, {}),
        'btn_changeHead@': roundBtn('art://glyph-camera', { at: [-278, -52], size: [46, 46] }),
        nameLine: autoLayout(
          { at: [LEFT, 66], anchor: [0, 0.5], layout: { spacingX: 12 } },
          {
            'lbname@Label': nick(390, { fontSize: 32, weight: 700 }),
            'editName@': roundBtn('art://glyph-edit', { size: [42, 42] }),
          },
        ),
        'sexGroup@ToggleContainer': tabs(['男', '女'], { at: [LEFT + 68, 14], tab: [64, 40], gap: 8 }),
        idLine: autoLayout(
          { at: [LEFT, -32], anchor: [0, 0.5], layout: { spacingX: 10 } },
          {
            id: text('ID', { fontSize: 22, color: INK.second }),
            'lb_uid@Label': text('', { fontSize: 22, color: INK.second }),
            gap: group({ size: [14, 10] }, {}),
            coin: image('art://item-coin', { size: [30, 30] }),
            'lbCoin@Label': text('', { fontSize: 24, weight: 700 }),
          },
        ),
        ipLine: autoLayout(
          { at: [LEFT, -72], anchor: [0, 0.5], layout: { spacingX: 10 } },
          {
            'ipInfoLabel@Label': text('', { fontSize: 20, color: INK.faded }),
            'ipInfoBtn@': roundBtn('art://glyph-help', { size: [42, 42] }),
          },
        ),
        all: captionText('总对局', 74),
        'all_count@Label': valueText(42),
        rate: captionText('总胜率', -2),
        'all_win_rate@Label': valueText(-34),
        'async_wechat@': btn('同步头像昵称', { at: [300, -78], size: [190, 46], color: 'jade', hidden: true }),
        'async_wechat_head@': btn('同步头像昵称', { at: [300, -78], size: [190, 46], color: 'jade', hidden: true }),
      },
    ),
    'account@': progressCard('账号等级', 'art://item-exp-star', [-216, -40]),
    accountMarks: group(
      { at: [-216, -40] },
      {
        'bigInfo@': badge('可领取', 'red', { at: [-158, -40], round: true, hidden: true }),
        'smallInfo@': dot({ at: [-120, 38], hidden: true }),
        'btn_level@': roundBtn('art://item-gift', { at: [22, 36], size: [42, 42], iconSize: 28 }),
      },
    ),
    'vip@': progressCard('贵族等级', 'art://menu-vip', [216, -40]),
    'dan@': progressCard('最高段位', 'art://menu-ranks', [-216, -174]),
    'town@': progressCard('小镇等级', 'art://menu-town', [216, -174]),
    'editing@': group(
      { hidden: true },
      {
        'editNameMask@': group({ size: [3000, 2000] }, {}),
        'newNameInput@EditBox': input({ at: [-96, 206], size: [290, 54], maxLength: NAME_LENGTH }),
        'editOk@': btn('确定', { at: [110, 206], size: [104, 54] }),
      },
    ),
  },
);

/** Shows the player's personal details and progress. */
export class InfoPage implements Page {
  /**
   * The type is inferred from the assignment in the constructor, so it follows the layout.
   */
  private readonly parts;
  private readonly platform;
  /**
   * The player whose profile is shown; 0 until `show` is called for the first time. The handlers
   * read it when they run, because the same page is used for different players.
   */
  private uid = 0;

  constructor(readonly node: Node) {
    this.parts = fieldsOf(node, infoPage);

    const { parts } = this;
    this.platform = new PlatformAccount(parts.async_wechat, parts.async_wechat_head);

    // Portrait, name and sex, which players can change in their own profile
    const changeHead = () => {
      // The camera button is hidden in other players' profiles, but the portrait itself can still
      // be tapped there.
      if (this.uid === globalData.myUid) openHeadPicker();
    };
    UIEventListener.Get(parts.bghead).Click(changeHead);
    UIEventListener.Get(parts.btn_changeHead).Click(changeHead);
    UIEventListener.Get(parts.editName).Click(() => this.editName());
    // Discards what was typed. `editName` fills in the current name again the next time.
    UIEventListener.Get(parts.editNameMask).Click(() => this.resetEditNameActive(false), NO_SOUND);
    UIEventListener.Get(parts.editOk).Click(() => void this.changeName());
    // Confirming in the input takes the same path as a tap on the button.
    parts.newNameInput.entered.on(() => UIEventListener.Get(parts.editOk).click());
    parts.sexGroup.chosen.on((_, index) => void this.changeSex(index + 1));

    // Cards that show the player's progress
    UIEventListener.Get(parts.account).Click(() => showForm('UiAccount'));
    UIEventListener.Get(parts.dan).Click(() => showForm('uiDan'));
    UIEventListener.Get(parts.vip).Click(() => {
      if (allowPay()) showForm('UiHallGuiZuVip');
    });

    UIEventListener.Get(parts.btn_level).Click(() => this.showLevelReward());
    UIEventListener.Get(parts.ipInfoBtn).Click(explainRegion);
  }

  show(uid: number, mustLoad: boolean): void {
    this.uid = uid;

    // Players can only change their own profile.
    const isOwn = uid === globalData.myUid;
    // Has to be matched by `platform.hide` in `leave`, because the mini-game platform's own button
    // lies in front of all windows.
    this.platform.show(isOwn);
    this.parts.sexGroup.node.active = isOwn;
    this.parts.btn_changeHead.active = isOwn;

    // The input for a new name stays open if the player is using it.
    const isEditingName = this.parts.editing.active;
    // Also needed if the input stays as it is, because the edit button depends on whose profile is
    // shown.
    this.resetEditNameActive(isEditingName);

    // Shows the data already known, so that the page isn't blank until `load` has fetched the
    // details.
    this.showPlayer();
    this.showRewardHint();
    if (!mustLoad) return;

    void this.load(uid);
    void this.showTotals(uid);
    void this.showDan();
    void this.showTown();
  }

  /**
   * The window calls this when another tab is chosen, when it has closed and when it is destroyed.
   * An unfinished name is given up.
   */
  leave(): void {
    this.resetEditNameActive(false);
    this.platform.hide();
  }

  /**
   * Clears what only the responses of the page's own requests fill in. The other fields are
   * overwritten by the next `showPlayer`.
   */
  forget(): void {
    const { dan, town, all_count, all_win_rate } = this.parts;
    dan.active = town.active = false;
    all_count.text = all_win_rate.text = '';
  }

  /**
   * Redraws the page from local data. Besides `show` and `load`, the window calls this when a
   * player's data changes, and `changeSex` after its request.
   */
  showPlayer(): void {
    const { parts, uid } = this;
    const player = hub.userManager.getLocalUserData(uid);
    const { name, sex, gold_bean: coins, ip_address: region } = player;

    void showPerson(player, { head: parts.imghead });
    parts.lbname.text = name;
    parts.lb_uid.text = `${uid}`;
    parts.lbCoin.text = dovTools.format(coins);
    // Chooses the tab without asking for a change. Any value other than 1 selects the second tab.
    parts.sexGroup.chooseSilently(sex === MALE ? 0 : 1);

    const hasRegion = !!region;
    parts.ipInfoLabel.node.active = hasRegion;
    // Without a region this text would be meaningless, but then its label is hidden.
    parts.ipInfoLabel.text = `网协归属地：${region}`;
    parts.ipInfoBtn.active = hasRegion;

    // The head frame and the levels are always those of the player who looks at the profile.
    const own = me();
    void globalData.setUserHeadframe(own.head_frame, parts.icon_Frame);
    showProgress(parts.account, accountProgress(own));
    // At the highest level, there is no next reward that this button could show.
    parts.btn_level.active = !!nextLevel();
    showProgress(parts.vip, vipProgress(own));
  }

  /**
   * At most one of the two marks is visible. Any other hint hides both.
   */
  showRewardHint(): void {
    const hint = hub.accountManager.canGetFreeRward();
    this.parts.bigInfo.active = hint === RewardHint.BIG;
    this.parts.smallInfo.active = hint === RewardHint.SMALL;
  }

  private async load(uid: number): Promise<void> {
    // The key keeps this request apart from the one in `showTotals`, which tracks the same node.
    // With a shared key, the later of the two would make the other's response count as outdated.
    const isCurrent = trackLatest(this.node, 'player');
    // The response isn't read here, because `showPlayer` takes the player from the user manager.
    await hub.userManager.getUserDetailedInfo({ target_user_id: uid }, 0);
    if (isCurrent()) this.showPlayer();
  }

  private async showTotals(uid: number): Promise<void> {
    // The totals cover every game in the rules table, not just those the player has played.
    const rules = rowsOf(D.gameRule).map(({ ruleid }) => ruleid);
    const isCurrent = trackLatest(this.node, 'totals');
    const reply = successOrNull(await hub.userService.getGameHistorical(uid, rules));
    // After a refusal, the previous texts stay.
    if (!reply || !isCurrent()) return;

    const { hands, rate } = overallStats(reply.data);
    this.parts.all_count.text = `${hands}`;
    this.parts.all_win_rate.text = rate;
  }

  /** Shows the highest dan (rank) that the player has reached in any game this season. */
  private async showDan(): Promise<void> {
    const { dan } = this.parts;
    // From now on, the response to an earlier call is ignored, even if this one returns early.
    const isCurrent = trackLatest(dan);

    if (!hub.danManager.danOnOff) {
      // The card may still be visible from an earlier call.
      dan.active = false;
      return;
    }

    const grades = await hub.danManager.getMyDanDetail();
    // Without any grades the card stays as it was, which is hidden after `forget`.
    if (!grades?.length || !isCurrent()) return;

    const { dan_id, score } = bestGrade(grades).cur_season;
    const view = danView(dan_id, score);
    if (!view) return;

    dan.active = true;
    showProgress(dan, danProgress(view));
    showDanIcon(fieldsOf(dan, progressCard).icon, view.row.danIcon2);
  }

  /**
   * Also called by the window when the account level changes, since a new level can unlock the
   * town.
   */
  async showTown(): Promise<void> {
    const townCard = this.parts.town;
    if (!onOffManager.getOnff('hall_city')) {
      townCard.active = false;
      return;
    }

    const isCurrent = trackLatest(townCard);
    const town = (await hub.townBaseManager.getMyTownBaseInfo(0)) as Town | null;
    if (!isCurrent()) return;

    // The card is shown even if there is no town yet; `townProgress` receives null in that case.
    townCard.active = true;
    showProgress(townCard, townProgress(town));
  }

  private showLevelReward(): void {
    const level = nextLevel();
    // The button is hidden at the highest level, but the level is looked up again at the time of
    // the tap.
    if (!level) return;

    const closesOnTapOutside = true;
    commonPropToast(
      LEVEL_REWARD,
      'UiAccountLevelReward',
      { data: level },
      this.parts.btn_level,
      BubbleSide.BELOW,
      BUBBLE_TIME,
      closesOnTapOutside,
    );
  }

  // ---- changes made by the player

  /** Shows the name, or the input for a new one. */
  private resetEditNameActive(isEditing: boolean): void {
    const { parts } = this;
    // Renaming needs both the player's own profile and the switch `hall_name`. If either is
    // missing, the name is shown without the edit button.
    const canRename = this.uid === globalData.myUid && onOffManager.getOnff('hall_name');
    parts.editing.active = isEditing;
    parts.lbname.node.active = !isEditing;
    parts.editName.active = !isEditing && canRename;
  }

  private editName(): void {
    const { newNameInput } = this.parts;
    // Don't copy the label's text, because it may be a shortened name.
    newNameInput.text = me().name;
    this.resetEditNameActive(true);
    newNameInput.focus();
  }

  /**
   * Checks the name, sends it and closes the input once the server has accepted it. After an error
   * or a refusal the input stays open, so that the player can correct the name or try again.
   */
  private async changeName(): Promise<void> {
    const name = this.parts.newNameInput.text;
    // An unchanged name counts as cancelling, so no request is sent and no message appears.
    if (name === me().name) return this.resetEditNameActive(false);

    const error = nameError(name, INLINE_RULES);
    if (error) return showMessage(error);

    const reply = await changeProfile({ opt: ChangeOf.NAME, name });
    // Without a response, it isn't known whether the name was changed.
    if (!reply) return showNoReply();
    if (!successOrNull(reply)) return showMessage('昵称修改失败，请稍后再试');

    hub.UiToast.showToast('昵称修改成功');
    // The player may have left the page during the request, and `leave` has then closed the input
    // already.
    if (this.node.activeInTree) this.resetEditNameActive(false);
  }

  private async changeSex(sex: number): Promise<void> {
    // Choosing the sex that is already set needs no request.
    if (sex === me().sex) return;

    const { toggles } = this.parts.sexGroup;
    // Locks the tabs until the response arrives, so that two changes can't overlap.
    for (const toggle of toggles) toggle.interactable = false;

    const reply = await changeProfile({ opt: ChangeOf.SEX, sex });
    for (const toggle of toggles) toggle.interactable = true;
    if (successOrNull(reply)) hub.UiToast.showToast('修改成功');
    // The tab already shows the new choice when the request is sent. After a refusal, this moves
    // it back to the sex that is still stored.
    if (this.node.activeInTree) this.showPlayer();
  }
}

/** The row of the next account level; undefined if the player has reached the highest one. */
const nextLevel = () => D.accountLevel[me().account_level + 1];

/**
 * The arrow function returns nothing, so callers can write `return showMessage(...)` in functions
 * without a result. There is nothing to do after the player confirms.
 */
const showMessage = (message: string): void => void showQuestion({ message, ok: '确认' }, () => {});

function explainRegion(): void {
  const message = '为了维护网络安全，保障良好的游戏生态，根据网络运营数据，展示用户IP属地信息';
  showQuestion({ title: '网协归属地说明', message, ok: '我已知晓' }, () => {});
}

function openHeadPicker(): void {
  // If the configuration lists no portraits, there is nothing to choose from and the tap does
  // nothing.
  if (ownHeads().length) showForm('uiHallChangeInfo');
}
