/*
 * Adapts the shared season form by supplying `danView` as its view function and its own way to
 * leave.
 */
import { hub } from '../../../hub.ts';
import { danView } from '../../../services/dan/danView.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { SeasonForm, seasonLayout } from './SeasonForm.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uiNewSeason: uiNewSeason;
  }
}

@window('hall_dan://uiNewSeason', seasonLayout)
export class uiNewSeason extends SeasonForm {
  protected override viewOf = danView;

  /**
   * If the hall isn't loaded, this only hides the form.
   */
  protected override leave(): void {
    hub.uiManager.get_loaded_ui('UiHallMain')?.show();
    this.hide();
  }
}
