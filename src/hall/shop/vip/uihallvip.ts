/*
 * Lets the player page through the VIP levels and claim the daily gift and level rewards. The base
 * class passes the fetched privileges to `fill`, which keeps them in `state`, so the arrow buttons
 * can redraw another level without a request. All drawing goes through `changeLevel`, which limits
 * the level and then updates the privileges and both gift cards. A claim ends with a refresh that
 * leads back to `fill`. In the mini game, the claim button of the daily gift can also trigger a
 * request for permission to send reminders.
 */
import { D, rowsOf } from '../../../core/config/D.ts';
import type { Privileges } from '../../../core/wire/hall/account.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { rewardOf } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { closeBtn, roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { check } from '../../../ui/kit/elements/inputs.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { giftBlock, giftColumn, showGift } from './giftBlock.ts';
import { privilegeList, showPrivileges } from './privilegeList.ts';
import { vipFormOf } from './VipForm.ts';
import { vipHeader } from './vipHeader.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uihallvip: uihallvip;
  }
}

/**
 * `REMINDER_ROW` is the row of `subscribe` with the message's template; `SUBSCRIBE_SOURCE` tells the server where the
 * player subscribed.
 */
const REMINDER_ROW = 5;
const SUBSCRIBE_SOURCE = 1;

/**
 * The reminder's checkbox isn't part of the gift card, but is placed beside its claim button. Both
 * are at y = -47: the checkbox at -76 + 29, the button at 122 - 103 - 66. This only fits while the
 * daily gift is the top card of the column.
 */
const layout = dialog(
  { size: [1160, 640], title: '贵族特权' },
  {
    header: vipHeader,
    'leftBtn@': roundBtn('art://glyph-arrow-left', { at: [-524, -80] }),
    'rightBtn@': roundBtn('art://glyph-arrow-right', { at: [524, -80] }),
    'levelPanel@': { ...privilegeList, place: { ...privilegeList.place, at: [-222, -80] } },
    'gifts@': giftColumn(260),
    'dyNode@': group(
      { at: [260, -76], hidden: true },
      {
        'dyToggle@Toggle': check({ at: [132, 29], on: true, size: [36, 36] }),
        words: text('提醒我', { at: [132, 4], fontSize: 20 }),
      },
    ),
    'closeBtn@': closeBtn(),
  },
);

/** Shows what VIP players get, one level at a time, with the daily gift and the reward for reaching the level. */
@window('hall_vip://uihallvip', layout)
export class uihallvip extends vipFormOf(layout) {
  /**
   * Level rewards are claimed with the button on the `award` card here, so they aren't announced
   * in popups.
   */
  protected override readonly announcesLevelUps = false;
  free!: Node;
  award!: Node;
  /** The VIP level that is currently shown. */
  private level = 0;
  /**
   * The privileges passed to `fill` last. They decide which gifts can be claimed.
   */
  private state: Privileges | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // Built first so that it is at the top of the column, where the reminder's checkbox is.
    this.free = buildNode(giftBlock, 'free', this.gifts);
    this.award = buildNode(giftBlock, 'award', this.gifts);
    UIEventListener.Get(this.leftBtn).Click(() => this.changeLevel(-1));
    UIEventListener.Get(this.rightBtn).Click(() => this.changeLevel(1));
  }

  override onPlayHideEnd(): void {
    this.hideReminder();
  }

  protected override fill(state: Privileges, selectsOwnLevel: boolean): void {
    this.state = state;
    // After a claim, the player's level is usually unchanged, so the window stays at the level
    // being viewed.
    if (selectsOwnLevel) this.level = me().vip_level;
    this.changeLevel(0);
  }

  /** Shows the level that is `step` levels away from the current one, as far as it exists. */
  private changeLevel(step: number): void {
    // Relies on the last row having the highest level. With a highest level of 10, a step of 1
    // from level 10 stays at 10, and the right arrow is hidden.
    const highestLevel = rowsOf(D.vipGrow).at(-1)?.vipLevel ?? 0;
    this.level = Math.min(Math.max(this.level + step, 0), highestLevel);
    this.leftBtn.active = this.level > 0;
    this.rightBtn.active = this.level < highestLevel;

    showPrivileges(this.levelPanel, this.level, { hasMarks: false });
    this.showDailyGift();
    this.showLevelReward();
  }

  private showDailyGift(): void {
    const isOwn = this.level === me().vip_level;
    // Only the gift of the player's own level can be claimed. Other levels show its contents with
    // neither a button nor a note.
    const canClaim = isOwn && !!this.state?.day_free_reward;
    const isClaimed = isOwn && !canClaim;
    showGift(this.free, {
      title: '每日礼包',
      props: rewardOf(D.vipGrow[this.level]?.freeReward),
      note: isClaimed ? '今日已领取' : '',
      claim: canClaim ? () => void this.claim({ gift: true }) : undefined,
    });

    // Must come after `showGift`, which hides the card if the level has no daily gift.
    if (canClaim && this.free.active) this.offerReminder();
    else this.hideReminder();
  }

  private showLevelReward(): void {
    const isReached = this.level <= me().vip_level;
    // For a player at level 3 with only level 3 claimable, level 2 is shown as claimed, level 3
    // has a button, and level 4 is shown as not reached.
    const canClaim = isReached && !!this.state?.can_recv_vip_lv_reward.includes(this.level);
    const reasonText = isReached ? '已领取' : '未达到';
    showGift(this.award, {
      title: '升级奖励',
      props: rewardOf(D.vipGrow[this.level]?.levelReward),
      note: canClaim ? '' : reasonText,
      claim: canClaim ? () => void this.claim({ levels: [this.level] }) : undefined,
    });
  }

  // ---- reminder of the daily gift (the mini-game platform asks for permission to send messages only after a tap)

  private offerReminder(): void {
    this.dyNode.active = env.miniGame && hub.strenghelper.isFirstSubscribe();
    if (!this.dyNode.active) return;
    const claimButton = fieldsOf(this.free, giftBlock).btn_get;
    // This is in addition to the click handler that claims the gift. The checkbox is read at the
    // time of the tap, so the player can still untick it.
    hub.wechatClickManager.addEvent(claimButton, () => {
      if (this.dyToggle.isChecked) this.subscribe();
    });
  }

  /** Asks the player to allow a daily message about the gift. */
  private subscribe(): void {
    const template = D.subscribe[REMINDER_ROW]?.templateID ?? '';
    hub.miniGame.requestSubscribeMessage({ tmplIds: [template] }, (response) => {
      // The response has one result per template ID. Unless the player accepts, nothing is sent to
      // the server and the reminder stays on offer.
      if (response?.[template] !== 'accept') return;
      void hub.strenghelper.setSubscribeNumTos(SUBSCRIBE_SOURCE);
      void hub.strenghelper.sendHttp(SUBSCRIBE_SOURCE);
      this.hideReminder();
    });
  }

  /**
   * Also removes the tap handler, so that claiming without the checkbox in view doesn't ask for
   * permission. Handlers are only added in the mini game.
   */
  private hideReminder(): void {
    this.dyNode.active = false;
    if (env.miniGame) hub.wechatClickManager.removeEvent(fieldsOf(this.free, giftBlock).btn_get);
  }
}
