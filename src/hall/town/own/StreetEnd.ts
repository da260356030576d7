import { D } from '../../../core/config/D.ts';
import type { HallContent } from '../../../core/wire/hallMessages.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { Component } from '../../../engine/Component.ts';
import { countDown } from '../../../engine/countDown.ts';
import { registerClass } from '../../../engine/registry.ts';
import { tween } from '../../../engine/tween.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { openForm } from '../../../ui/forms/showForm.ts';
import { element, group, image, screen, setText, text, title } from '../../../ui/kit/elements/basic.ts';
import { btn, pictureBtn } from '../../../ui/kit/elements/buttons.ts';
import { setClosesForm } from '../../../ui/kit/elements/closeOnTap.ts';
import { type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { rewardBackdrop } from '../../popups/rewards/rewardBackdrop.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    StreetEnd: StreetEnd;
  }
}

/** Seconds after which the next street opens automatically. */
const CONTINUE_DELAY = 10;
const BOX_STYLE = { at: [0, -20], size: [230, 230], hidden: true } as const;

const parts = screen(
  {
    ...rewardBackdrop,
    'lvImg@': group(
      { at: [0, 210] },
      {
        ribbon: image('art://ribbon-red', { size: [620, 90] }),
        words: title('街区建成！', { at: [0, 4], fontSize: 50 }),
      },
    ),
    'hint@Label': text('点击宝箱领取奖励', { at: [0, -170], fontSize: 26, color: INK.cream, hidden: true }),
    'boxclose@': pictureBtn('art://item-box-closed', BOX_STYLE),
    'boxopen@': image('art://item-box-open', BOX_STYLE),
    'nextBtn@': btn(
      '',
      { at: [0, -250], size: [300, 80], hidden: true },
      { 'time@Label': text('', { at: [186, 0], fontSize: 34, weight: 900, color: INK.sum }) },
    ),
  },
  { hidden: true },
);

/** Celebrates a completed street of the town: a box with cards, then a button that leads to the next street. */
@registerClass('StreetEnd')
export class StreetEnd extends Component {
  parts!: FieldsOf<typeof parts>;
  private reward: Prop[] = [];
  private onContinue: (() => void) | null = null;

  override onLoad(): void {
    const { boxclose, nextBtn } = this.parts;
    UIEventListener.Get(boxclose).Click(() => this.openBox());
    UIEventListener.Get(nextBtn).Click(() => this.finish());

    // Otherwise, Esc and a phone's back key would leave the town, and the player wouldn't see the cards in the box.
    for (const button of [boxclose, nextBtn]) setClosesForm(button, true);
  }

  /**
   * Shows a ribbon with a message, and then the box with the reward, if there is one. `onContinue` runs once, when the
   * player taps the button for the next street or has waited long enough.
   */
  celebrate(push: HallContent<'buildingsChanged'>, onContinue: () => void): void {
    const { up_reward: reward = [], new_city_grade: nextStreet = 0 } = push;
    const { lvImg: ribbon, boxclose, boxopen, nextBtn, hint } = this.parts;
    this.reward = reward;
    this.onContinue = onContinue;

    const wasLastStreet = !D.cityList[nextStreet];
    setText(nextBtn, wasLastStreet ? '回到小镇' : '搬进新街区');
    this.node.active = true;
    for (const node of [boxclose, boxopen, nextBtn, hint.node]) node.active = false;

    const onRibbonShown = () => {
      if (reward.length > 0) this.offerBox();
      else this.offerNextStreet();
    };
    ribbon.active = true;
    ribbon.setScale(0);
    tween(ribbon).to(0.3, { scale: 1.2 }).to(0.05, { scale: 1 }).call(onRibbonShown).start();
  }

  /** Hides the celebration without running `onContinue`. */
  hideCelebration(): void {
    this.unscheduleAll();
    this.onContinue = null;
    this.node.active = false;
  }

  private offerBox(): void {
    this.parts.boxclose.active = true;
    this.parts.hint.node.active = true;
  }

  /** Shows the cards from the box, and afterwards the button for the next street. */
  private openBox(): void {
    const { lvImg: ribbon, boxclose, boxopen, hint } = this.parts;
    boxclose.active = false;
    hint.node.active = false;
    boxopen.active = true;

    const onRewardSeen = () => this.offerNextStreet();
    void openForm('UiGetCard', { items: this.reward, cb: onRewardSeen }).then((form) => {
      // A window that couldn't be loaded doesn't call `onRewardSeen` itself.
      if (!form) onRewardSeen();
      // Otherwise, the message on the ribbon would shine through behind the title of the cards.
      else if (form.node.active) ribbon.active = false;
    });
  }

  /** Shows the button for the next street, unless the celebration was hidden in the meantime. */
  private offerNextStreet(): void {
    const { lvImg: ribbon, nextBtn, time } = this.parts;
    if (!this.onContinue) return;

    ribbon.active = true;
    nextBtn.active = true;
    const showSeconds = (secondsLeft: number) => {
      time.text = `${secondsLeft}`;
    };
    countDown(this, CONTINUE_DELAY, showSeconds, () => this.finish());
  }

  private finish(): void {
    const { onContinue } = this;
    this.hideCelebration();
    onContinue?.();
  }
}

export const streetEnd = () =>
  element<'StreetEnd'>(parts.place, (node) => {
    parts.build(node);
    node.addComponent(StreetEnd, { parts: fieldsOf(node, parts) });
  });
