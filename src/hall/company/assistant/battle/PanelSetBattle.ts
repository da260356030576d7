/*
 * Lets the player pick an amount with a slider and send an assistant out with it. The amount isn't
 * stored: the stake getter derives it from the assistant's data, the player's gold_bean and the
 * slider position. New data, the limit buttons and dragging all lead to draw, which brings the
 * texts and controls in line with that result. Confirming runs sendAssistant, which checks the
 * stake and the energy before it sends the request, while cancelling only emits a signal for the
 * owner of the panel.
 */
import { D } from '../../../../core/config/D.ts';
import { OneAtATime } from '../../../../core/tools/OneAtATime.ts';
import type { AssistantData } from '../../../../core/wire/hall/assistants.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { Signal } from '../../../../engine/Signal.ts';
import { Sprite } from '../../../../engine/widgets/Sprite.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { slider } from '../../../../ui/kit/elements/inputs.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import type { NodeProps } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { dispatchEnergy } from '../rules/costs.ts';
import { dispatchRooms } from '../rules/dispatchRooms.ts';
import { NO_COINS_TEXT, stakeOf } from '../rules/stake.ts';
import { assistantService } from '../service/assistantService.ts';
import { risingPanel, risingPanelLayout, risingPanelOf } from './RisingPanel.ts';

declare module '../../../../ui/kit/layout.ts' {
  interface Kinds {
    PanelSetBattle: PanelSetBattle;
  }
}

const limitButton = { size: [76, 48], fontSize: 22, color: 'paper' } as const;
const mainButton = { size: [206, 66] } as const;

const panelLayout = risingPanelLayout(262, {
  heading: heading('带多少金币出门？', { at: [0, 222] }),
  'coin@': autoLayout(
    { at: [0, 174], layout: { spacingX: 8 } },
    {
      icon: image('art://item-coin', { size: [40, 40] }),
      'lb_stake@Label': text('', { fontSize: 30, weight: 700 }),
    },
  ),
  'lb_tip@Label': text('', { at: [0, 174], fontSize: 24, weight: 700, color: INK.warning }),
  'btn_small@': btn('最少', { at: [-198, 118], ...limitButton }),
  'slider@Slider': slider({ at: [0, 118], size: [284, 48] }),
  'btn_big@': btn('最多', { at: [198, 118], ...limitButton }),
  buttons: group(
    { at: [0, 52] },
    {
      'btn_battlecancel@': btn('取消', { at: [-114, 0], ...mainButton, color: 'jade' }),
      'btn_battlestart@': btn('派遣', { at: [114, 0], ...mainButton }),
    },
  ),
});

/** Initial position of the slider, from 0 to 1. */
const INITIAL_POSITION = 0.3;

/** Panel where the player chooses how many coins an assistant takes along when she is sent out to play. */
@registerClass('PanelSetBattle')
export class PanelSetBattle extends risingPanelOf(panelLayout) {
  /** Emitted when the player decides not to send the assistant out. */
  readonly cancelled = new Signal();
  /**
   * Null until the first setData. The stake is null then too, so draw changes nothing and
   * sendAssistant returns without a request.
   */
  private data: AssistantData | null = null;
  private readonly requests = new OneAtATime();

  override onLoad(): void {
    super.onLoad();
    // Covers dragging. Code that moves the slider calls draw itself and doesn't depend on this
    // signal.
    this.slider.slid.on(() => this.draw());
    UIEventListener.forQuickTaps(this.btn_small).Click(() => this.slideTo(0));
    UIEventListener.forQuickTaps(this.btn_big).Click(() => this.slideTo(1));
    UIEventListener.Get(this.btn_battlestart).Click(() => {
      // A tap while the panel isn't settled is dropped, not kept for later. The cancel button
      // follows the same rule.
      if (this.isSettled) void this.requests.run(() => this.sendAssistant());
    });

    UIEventListener.Get(this.btn_battlecancel).Click(() => {
      if (this.isSettled) this.cancelled.emit();
    });
  }

  /**
   * Applies new limits for the coins that the assistant can take along, but leaves the slider where the player has put
   * it. It only moves back to its start if the player has too few coins.
   */
  setData(record: AssistantData): void {
    this.data = record;
    this.draw();
  }

  protected override onOpened(): void {
    // Takes effect only if setData has already supplied a record with an available stake.
    // Otherwise slideTo leaves the slider alone.
    this.slideTo(INITIAL_POSITION);
  }

  private get stake() {
    // Computed anew on each access, so it follows the slider and the balance. Methods that need
    // several of its values read it once into a local variable, so that the values belong
    // together.
    return this.data && stakeOf(this.data, me().gold_bean, this.slider.progress);
  }

  private slideTo(progress: number): void {
    // The limit buttons are only greyed when no stake is available, and their taps still arrive
    // here. This check keeps such a tap from moving the slider.
    if (this.stake?.isAvailable) this.slider.progress = progress;
    this.draw();
  }

  private draw(): void {
    const { stake } = this;
    if (!stake) return;

    const { isAvailable, label, note } = stake;
    // The old position isn't restored later. A slider at 0.3 drops to 0 and stays there when the
    // player has enough coins again, until it is moved or the panel reopens.
    if (!isAvailable) this.slider.progress = 0;
    this.slider.enabled = isAvailable;
    this.btn_small.component(Sprite)!.grey = !isAvailable;
    this.btn_big.component(Sprite)!.grey = !isAvailable;

    // A note takes the place of the stake.
    this.lb_stake.text = label;
    // The coin row and the tip have the same position, so the row has to be hidden whenever there
    // is a note. An empty note shows the row again.
    this.coin.active = !note;
    this.lb_tip.text = note;
  }

  private async sendAssistant(): Promise<void> {
    const { data, stake } = this;
    if (!data || !stake) return;
    // Nothing in draw disables the start button, so a tap without enough coins gets this far and
    // is answered here.
    if (!stake.isAvailable) return hub.UiToast.showToast(NO_COINS_TEXT, 2);

    const { assistant_id, hp: energy } = data;
    const row = D.assistant[assistant_id];
    // Energy equal to the cost is enough: at a cost of 20, 20 passes and 19 doesn't. An assistant
    // without a row in the table is treated as too tired, which also keeps dispatchEnergy from
    // receiving undefined.
    const hasEnergy = !!row && energy >= dispatchEnergy(row);
    if (!hasEnergy) return hub.UiToast.showToast('当前助理体力不满足派遣条件，无法派遣');

    const room_ids = [...dispatchRooms()];
    // Sends the stake read at the start of this method, so moving the slider while the request is
    // under way doesn't change the amount.
    const reply = await assistantService.setBattleStart({ assistant_id, score: stake.stake, room_ids });
    if (reply) hub.UiToast.showToast('派遣成功，请耐心等待匹配', 2);
  }
}

export const stakePanel = (place: NodeProps) => risingPanel<'PanelSetBattle'>(place, panelLayout, PanelSetBattle);
