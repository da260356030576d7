import { app } from '../../../engine/app.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { HallNode } from '../../../net/scenes/HallNode.ts';
import type { UiFrmBase } from '../../../ui/forms/UiFrmBase.ts';

/**
 * Windows that `CoveredForms` doesn't hide: the preview itself, and those that open and close automatically, such as
 * short messages. If hidden, these would reappear long after they had finished.
 */
const EXCLUDED_FORMS = new Set(['uiTablePreview', 'UiMarquee', 'uiClickAnim', 'UiToast', 'UiWaiting', 'UiMask']);

/** A hidden window or backdrop. */
interface HiddenNode {
  node: Node;
  /** Returns false if the window was closed in the meantime. */
  isOpen: () => boolean;
}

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
  private hidden: HiddenNode[] = [];
  private covered: UiFrmBase[] = [];

  hide(): void {
    const forms = formsToHide();
    const nodes: HiddenNode[] = forms.map((form) => ({ node: form.node, isOpen: form.trackOpening() }));
    // The backdrop of the login screen may still be visible behind the hall.
    const backdrop = app.scene.canvas.child(HallNode.BACKDROP);
    if (backdrop) nodes.push({ node: backdrop, isOpen: () => backdrop.isValid });

    const shownNodes = nodes.filter(({ node }) => node.active);
    for (const { node } of shownNodes) node.active = false;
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

    for (const { node, isOpen } of hidden) {
      if (isOpen()) node.active = true;
    }

    for (const form of covered) {
      const isStillCovered = form.isValid && !form.node.active;
      if (isStillCovered) form.isCovered = true;
    }
  }
}
