import { clock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { window } from '../forms/UI_CONFIG.ts';
import { formOf } from '../forms/UiFrmBase.ts';
import { screen } from '../kit/elements/basic.ts';
import { spinner } from '../kit/elements/spinner.ts';

const layout = screen({ 'ico_wait@': spinner() });

declare module '../forms/Forms.ts' {
  interface Forms {
    UiMask: UiMask;
  }
}

/** Maximum time for which touches stay blocked after the last form began to load, in milliseconds. */
const TIMEOUT = 3000;
/** How long forms have to load before the spinner appears, in seconds. */
const SPINNER_DELAY = 0.3;

/** Blocks touches while forms load. The spinner only appears if that takes a while. */
@window('ui_common://UiMask', layout)
export class UiMask extends formOf(layout) {
  /** How many forms are loading. */
  private num = 0;
  private hidetime = 0;
  private readonly showSpinner = () => {
    this.ico_wait.active = true;
  };

  override init(node: Node): void {
    super.init(node);
    node.addComponent(BlockInput);
    this.ico_wait.active = false;
  }

  /** Called when a form begins to load. */
  override show(): void {
    this.node.active = true;
    this.num++;
    this.hidetime = clock.now() + TIMEOUT;

    const isFirstForm = this.num === 1;
    if (isFirstForm && !this.ico_wait.active) this.scheduleOnce(this.showSpinner, SPINNER_DELAY);
  }

  /** Called when a form has loaded or failed to load. After the last one, touches are no longer blocked. */
  override hide(): void {
    this.num--;
    if (this.num <= 0) this.hideNow();
  }

  override update(): void {
    if (clock.now() > this.hidetime) this.hideNow();
  }

  /** Ends the blocking of touches, even if forms are still loading. */
  private hideNow(): void {
    this.num = 0;
    this.unschedule(this.showSpinner);
    this.ico_wait.active = false;
    this.node.active = false;
  }
}
