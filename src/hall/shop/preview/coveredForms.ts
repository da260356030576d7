import { app } from '../../../engine/app.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/** What comes and goes by itself, and would come back when it is long over. */
const STAY = new Set(['uiTablePreview', 'UiMarquee', 'uiClickAnim', 'UiToast', 'UiWaiting', 'UiMask']);

/** The windows that the preview has put out of sight: cameras draw beneath them all. */
export class CoveredForms {
  private hidden: Node[] = [];
  private covered: UiFrmBase[] = [];

  hide(): void {
    const forms = [...hub.uiManager.getLoadedUi()].flatMap(([name, { script }]) =>
      STAY.has(name) || !script.isValid ? [] : [script],
    );
    // The hall puts it up when it goes.
    const backdrop = app.scene.canvas.child('background');
    const nodes = [...forms.map(({ node }) => node), ...(backdrop ? [backdrop] : [])];
    const shown = nodes.filter((node) => node.active);
    for (const node of shown) node.active = false;
    this.hidden.push(...shown);
    // With the screen above it gone, the hall would come back.
    const covered = forms.filter(({ isCovered }) => isCovered);
    for (const form of covered) form.isCovered = false;
    this.covered.push(...covered);
  }

  show(): void {
    const { hidden, covered } = this;
    this.hidden = [];
    this.covered = [];
    for (const node of hidden) if (node.isValid) node.active = true;
    for (const form of covered) if (form.isValid && !form.node.active) form.isCovered = true;
  }
}
