/*
 * Shows a new player's next unclaimed gift and claims it, either when the button is tapped or, for
 * the first gift, when a countdown ends. `reload` picks the stage from the claimed gifts and fills
 * the dialog, and both ways of claiming lead to `claim`, which sends the request, plays the reward
 * lines and enters a room. `isClaiming` keeps the two ways from claiming twice. As the window can
 * be closed during any wait, `claim` checks after each one whether it still belongs to the current
 * opening.
 */
import { successOrShowFailure } from '../../core/tools/replies.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { countDown } from '../../engine/countDown.ts';
import type { Node } from '../../engine/Node.ts';
import { Button } from '../../engine/widgets/Button.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { text, title } from '../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { giftCard } from '../../ui/kit/elements/giftCard.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { tray } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { enterRecommendedRoom } from './enterRoom.ts';
import { playNotices } from './notices.ts';
import { type Gifts, type GiftView, giftsOf, rewardsOf, Stage, stageOf } from './stageGifts.ts';

/**
 * The empty texts depend on the stage and are filled in by `reload`.
 */
const layout = dialog(
  { size: [740, 500], title: '' },
  {
    'title@Label': title('', { at: [0, 212], spacing: 4 }),
    gifts: autoLayout(
      { at: [0, 20], layout: { kind: 'column', spacingY: 18 } },
      {
        'info@Label': text('', { fontSize: 26, weight: 700, color: INK.second }),
        tray: tray(
          { size: [676, 216] },
          { 'reward_content@': autoLayout({ layout: { spacingX: 20, room: 652 } }, {}) },
        ),
      },
    ),
    'btn_ToGame@': btn(
      '',
      { at: [0, -172], size: [300, 78] },
      { 'laben_ToGame@Label': text('', { ...plateTextStyle('gold', 36), at: [0, 3] }) },
    ),
  },
);

/**
 * Ties the window's name to its class, so that code which asks for a form by name gets the right
 * type.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiNewPlayerActivity: uiNewPlayerActivity;
  }
}

/** Time until a new player's first gift is claimed automatically, in seconds. */
const COUNTDOWN = 5;
const START_TEXT = '游戏开始';
/**
 * Texts of the window for each of a new player's gifts, and the number with which the gift is claimed from the server.
 */
const STAGES = {
  [Stage.FIRST]: { title: '刺激牌局，欢迎体验', info: '专属礼包，开玩即得', button: START_TEXT, action: 2 },
  [Stage.SECOND]: { title: '请领取您的专属礼包', info: '', button: '领取', action: 3 },
};

/**
 * Gives a new player one gift before the first hand and another one after it. After claiming a gift, the player enters
 * a table unless they are already at one.
 */
@window('hall_newPlayer://uiNewPlayerActivity', layout)
export class uiNewPlayerActivity extends formOf(layout) {
  /**
   * The stage that `claim` will claim, set by `reload`.
   */
  private activityId: Stage = Stage.FIRST;
  private isClaiming = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btn_ToGame).Click(() => void this.claim());
  }

  override reload(gifts: Gifts): void {
    // Stops a countdown left from an earlier `reload`, which could otherwise claim in the middle
    // of the new one.
    this.unscheduleAll();

    const stage = stageOf(gifts);
    if (!stage) {
      this.hide();
      return;
    }

    this.activityId = stage;
    // `claim` hides the root while the reward lines play, so it has to be shown again when the
    // window is reused.
    this.root.active = true;

    const texts = STAGES[stage];
    this.title.text = texts.title;
    this.info.text = texts.info;
    this.info.node.active = !!texts.info;
    this.laben_ToGame.text = texts.button;

    this.showGifts(giftsOf(stage));
    // After a successful or refused claim the flag is still set. Without this reset, the button
    // would stay disabled the next time.
    this.setClaiming(false);
    if (stage === Stage.FIRST) this.claimSoon();
  }

  /**
   * Reuses the cells of earlier calls and builds only missing ones. After three gifts, a call with
   * one gift keeps three cells and hides the last two.
   */
  private showGifts(gifts: readonly GiftView[]): void {
    const { reward_content: row } = this;
    while (row.children.length < gifts.length) buildNode(giftCard, 'reward_item', row);

    for (const [index, cell] of row.children.entries()) {
      const gift = gifts[index];
      cell.active = !!gift;
      if (gift) showGift(cell, gift);
    }
  }

  private claimSoon(): void {
    const showSeconds = (secondsLeft: number) => {
      this.laben_ToGame.text = `${START_TEXT}(${secondsLeft})`;
    };

    // Doesn't use `startSoon`, because that pauses while this very window is visible and the
    // countdown would never move.
    countDown(this, COUNTDOWN, showSeconds, () => {
      this.laben_ToGame.text = START_TEXT;
      void this.claim();
    });
  }

  /** Claims the gift, shows what the player gets, and takes them to a table. */
  private async claim(): Promise<void> {
    if (this.isClaiming) return;

    this.setClaiming(true);
    // After a tap the countdown must not go on, since it would overwrite the button's text during
    // the request.
    this.unscheduleAll();

    // Kept in a local constant because `reload` may change the field while the request is under
    // way.
    const stage = this.activityId;
    const { action } = STAGES[stage];
    // Read before the first wait, so the decision at the end rests on where the player was when
    // claiming.
    const wasAtTable = hub.scenceManager.isInGamesceen();
    const isCurrent = this.trackOpening();
    const response = await withWaitingOverlay(request(Hall.claimNewPlayerGift, { action }));
    if (!isCurrent()) return;

    const isClaimed = !!successOrShowFailure(response);
    if (!response) {
      // The player can try again.
      this.setClaiming(false);
      return;
    }
    // A refusal closes the window, as trying again is offered only when no response came.
    if (!isClaimed) {
      this.hide();
      return;
    }

    // Hides only the dialog. The lines are children of `this.node`, so hiding the whole window now
    // would hide them as well.
    this.root.active = false;
    await playNotices(this.node, rewardsOf(stage));
    if (!isCurrent()) return;

    this.hide();
    // The first gift leads to a room in any case, the second only if the player wasn't at a table.
    if (stage === Stage.FIRST || !wasAtTable) void enterRecommendedRoom();
  }

  private setClaiming(isClaiming: boolean): void {
    this.isClaiming = isClaiming;
    this.btn_ToGame.component(Button)!.interactable = !isClaiming;
  }
}

function showGift(cell: Node, gift: GiftView): void {
  const { name, count, icon } = fieldsOf(cell, giftCard);
  name.text = gift.name;
  count.text = gift.count;
  // The cell may still show the picture of an earlier gift, which must not remain if this one has
  // none.
  icon.node.active = false;
  if (gift.icon) void hub.util_ui.setStatic(icon, { url: gift.icon });
}
