import { app } from '../../../engine/app.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/**
 * Windows that `CoveredForms` doesn't hide: the preview itself, and those that open and close automatically, such as
 * short messages. If hidden, these would reappear long after they had finished.
 */
const EXCLUDED_FORMS = new Set(['uiTablePreview', 'UiMarquee', 'uiClickAnim', 'UiToast', 'UiWaiting', 'UiMask']);

function formsToHide(): UiFrmBase[] {
  const forms: UiFrmBase[] = [];
  for (const [name, { script: form }] of hub.uiManager.getLoadedUi()) {
    if (!EXCLUDED_FORMS.has(name) && form.isValid) forms.push(form);
  }

  return forms;
}

/**
 * Hides the open windows during the preview and shows them again afterwards. Otherwise they would cover the preview's
 * table, because cameras draw beneath all windows.
 */
export class CoveredForms {
  private hidden: Node[] = [];
  private covered: UiFrmBase[] = [];

  hide(): void {
    const forms = formsToHide();
    const nodes = forms.map(({ node }) => node);
    // The backdrop of the login screen may still be visible behind the hall.
    const backdrop = app.scene.canvas.child('background');
    if (backdrop) nodes.push(backdrop);

    const shownNodes = nodes.filter((node) => node.active);
    for (const node of shownNodes) node.active = false;
    this.hidden.push(...shownNodes);

    // A window with the flag `isCovered` reappears when the screen in front of it closes. Clear the flag, because the
    // hall would otherwise reappear now.
    const coveredForms = forms.filter(({ isCovered }) => isCovered);
    for (const form of coveredForms) form.isCovered = false;
    this.covered.push(...coveredForms);
  }

  show(): void {
    const { hidden, covered } = this;
    this.hidden = [];
    this.covered = [];

    for (const node of hidden) {
      if (node.isValid) node.active = true;
    }

    for (const form of covered) {
      const isStillCovered = form.isValid && !form.node.active;
      if (isStillCovered) form.isCovered = true;
    }
  }
}
