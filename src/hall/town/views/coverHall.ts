import { hub } from '../../../hub.ts';

/** Nothing of the hall lies over a town or beneath it; each sign-in brings it up again. */
export function coverHall(): void {
  hub.uiManager.get_loaded_ui('UiHallMain')?.hide();
  hub.uiManager.get_loaded_ui('UiMarquee')?.stop();
}
