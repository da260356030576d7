import { combineStops } from '../../core/events/combineStops.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import { keys } from '../../engine/keys.ts';
import { BlockInput } from '../../engine/widgets/BlockInput.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { closerOf } from '../kit/elements/closeOnTap.ts';
import { padButton } from '../kit/elements/numberPad.ts';
import { shownForms } from './sceneForms.ts';
import { LAYER } from './UI_CONFIG.ts';
import type { UiFrmBase } from './UiFrmBase.ts';

/**
 * Esc and the back button close the topmost window that can be closed. Enter presses a question's main button, and
 * digits press the keys of a number pad.
 */
export const windowKeys = {
  wake(): Stop {
    const findMainButton = (form: UiFrmBase) => form.mainButton?.component(UIEventListener) ?? null;

    return combineStops(
      keys.back.on((press) => {
        const result = pressTopButton(closerOf);
        press.taken = result !== null;
        press.ignored = result === 'hall';
      }),
      keys.enter.on(() => void pressTopButton(findMainButton)),
      keys.typed.on((key) => void pressTopButton((form) => padButton(form.node, key))),
    );
  },
};

/**
 * Searches the visible forms from top to bottom for a button that `findButton` returns, and presses the first one. The
 * search ends at a form that covers the screen: either the hall, which means that nothing else is open, or something
 * that can't be closed now, such as a waiting message or an animation. Returns null if there was neither a button nor
 * such a form.
 */
function pressTopButton(
  findButton: (form: UiFrmBase) => UIEventListener | null,
): 'pressed' | 'covered' | 'hall' | null {
  for (const form of shownForms().reverse()) {
    const button = findButton(form);
    if (button) {
      button.click();
      return 'pressed';
    }

    if (coversScreen(form)) return form.layer === LAYER.hall ? 'hall' : 'covered';
  }

  return null;
}

/** Whether the form blocks touches on the whole screen. */
export function coversScreen({ node }: UiFrmBase): boolean {
  // Sizes may differ by a fraction.
  const minWidth = app.size.width - 1;
  const activeBlocks = node.componentsBelow(BlockInput).filter(({ isRunning }) => isRunning);
  return activeBlocks.some((block) => transformOf(block.node).width >= minWidth);
}
