import { globalData } from '../../core/state/GlobalData.ts';
import { randomInt } from '../../core/tools/random.ts';
import type { HallReply } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { escapeRich } from '../../engine/text/richText.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { namesOf, showPlayer } from '../../services/player/showPlayer.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { group, image, rich, text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn, roundBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { INK } from '../../ui/kit/palette.ts';
import { gameBtn, setGameBtn } from './gameBtn.ts';
import { outcomeBanner, showOutcome } from './outcome.ts';
import { stamina } from './stamina.ts';

const MAX_PORTRAITS = 5;
/** Maximum number of rewards in one popup. */
const MAX_REWARDS = 10;

const portrait = image('art://face-01', { size: [62, 62] });

export const towerResult = dialog(
  { size: [680, 500], staysOpen: true },
  {
    outcome: outcomeBanner(202),
    'floors@Label': text('', { at: [0, 78], fontSize: 32, weight: 900, color: INK.warning }),
    'passed@RichText': rich('', { at: [0, 38], fontSize: 22, color: INK.second }),
    'users@': group({ at: [0, -66] }, {}),
    // The buttons don't move when the next floor is offered. Otherwise a player about to go back might pay for it by
    // mistake.
    buttons: group(
      { at: [0, -178] },
      {
        'btn_back@': btn('返回', { at: [-139, 0], size: [190, 72], color: 'jade' }),
        'btn_goon@': gameBtn({ at: [109, 0], size: [250, 72] }),
        'btn_share@': roundBtn('art://glyph-share', { at: [286, 0], size: [60, 60], hidden: true }),
      },
    ),
    'btnClose@': closeBtn(),
  },
);

/** Makes the player's portrait jump and shake after a lost floor. */
function animateFailure(portraitNode: Node): void {
  const animation = tween(portraitNode)
    .delay(0.5)
    .by(0.1, { y: 60 }, { ease: 'sineOut' })
    .by(0.1, { y: -60 }, { ease: 'sineIn' });
  const shakeSteps = [15, -15, -15, 15, 15, -15];

  for (const y of shakeSteps) animation.by(0.05, { y });
  animation.start();
}

/** The result of a tower floor. A passed floor is reported to the server until it is confirmed. */
export abstract class TowerResult extends formOf(towerResult) {
  /** The tower floor that `btn_goon` starts: the next one, or the failed one again. */
  private offeredFloor = 0;

  /** The tower floor that was played. */
  protected abstract get floor(): number;
  protected abstract priceOf(floor: number): number;
  protected abstract rewardsOf(floor: number): Prop[];
  /** Reports a passed tower floor to the server. */
  protected abstract reportPassed(floor: number): Promise<HallReply<'passTowerFloor'> | null>;
  /** Charges the price of a tower floor and starts it. */
  protected abstract startFloor(floor: number): void;
  protected abstract leave(): void;
  /** Called when the player has passed a tower floor and can go on. */
  protected onPassed(): void {}

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_goon).Click(() => this.startFloor(this.offeredFloor));
    for (const button of [this.btn_back, this.btnClose])
      UIEventListener.withSharedCooldown(button).Click(() => this.leave());
  }

  override reload(isPassed: boolean): void {
    const { floor } = this;
    stamina.refresh();
    showOutcome(this, isPassed);
    this.passed.text = '';
    this.btn_goon.active = this.btn_share.active = false;
    const ownPortrait = this.showUsers([globalData.myUid]);

    if (isPassed) {
      this.floors.text = `第${floor}层 → 第${floor + 1}层`;
      void this.submitFloor(floor);
      return;
    }

    this.floors.text = `第${floor}层 未通过`;
    animateFailure(ownPortrait);
    // Time may run out while the player is still tapping tiles. The button appears a second later, so that no such tap
    // costs anything.
    this.scheduleOnce(() => this.offerFloor(floor, '再次挑战'), 1);
  }

  private offerFloor(floor: number, label: string): void {
    this.offeredFloor = floor;
    setGameBtn(this.btn_goon, label, this.priceOf(floor));
    this.btn_goon.active = true;
  }

  /** Shows portraits next to each other. Returns the player's own. */
  private showUsers(uids: readonly number[]): Node {
    const portraitDistance = 78;
    const middleIndex = (uids.length - 1) / 2;
    repeat(this.users, portrait, uids, (node, uid, index) => {
      stopTweens(node);
      node.setPosition((index - middleIndex) * portraitDistance, 0).setScale(1);
      void showPlayer(uid, { head: node.component(Sprite)! });
    });

    const ownIndex = uids.indexOf(globalData.myUid);
    return this.users.children[ownIndex]!;
  }

  /**
   * Reports the passed floor and shows which players were overtaken. After that, shows the rewards, whose popup covers
   * this window. Players who have gone back in the meantime see their rewards, too.
   */
  private async submitFloor(floor: number): Promise<void> {
    const isCurrent = this.trackOpening();
    const response = await this.reportPassed(floor);
    if (!response) return;

    if (isCurrent()) await this.animateOvertaking(response);
    if (isCurrent()) {
      this.offerFloor(response.current_layers ?? floor + 1, '下一层');
      this.onPassed();
    }

    const props = this.rewardsOf(floor);
    for (let index = 0; index < props.length; index += MAX_REWARDS)
      hub.UiPropRewards.showProp({ props: props.slice(index, index + MAX_REWARDS) });
  }

  /** Shows the player's portrait at a random place among those of overtaken players, and lifts it above them. */
  private animateOvertaking(response: HallReply<'passTowerFloor'>): Promise<void> {
    const { transcend_user: overtakenUsers, transcend_user_cnt: overtakenCount } = response;
    const otherUsers = overtakenCount > 0 ? overtakenUsers.slice(0, MAX_PORTRAITS) : [];
    const ownIndex = randomInt(0, Math.max(1, otherUsers.length));
    const allUsers = [...otherUsers.slice(0, ownIndex), globalData.myUid, ...otherUsers.slice(ownIndex)];
    const ownPortrait = this.showUsers(allUsers);

    if (otherUsers.length > 0) void this.showOvertaken(response);
    return tween(ownPortrait).delay(1).to(0.6, { y: 34, scale: 1.25 }, { ease: 'bounceOut' }).delay(0.4).ended();
  }

  private async showOvertaken({
    transcend_user: users,
    transcend_user_cnt: count,
  }: HallReply<'passTowerFloor'>): Promise<void> {
    const isCurrent = this.trackOpening();
    const [name = ''] = await namesOf(users.slice(0, 1));
    if (!isCurrent()) return;
    const highlight = (label: string) => `<color=#C2352A>${label}</c>`;
    const countText = count > 999 ? '999+' : `${count}`;
    this.passed.text = `已超越${highlight(escapeRich(name))}等${highlight(countText)}名玩家`;
  }
}
