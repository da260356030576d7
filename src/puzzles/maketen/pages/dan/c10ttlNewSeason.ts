import type { Node } from '../../../../engine/Node.ts';
import { SeasonForm, seasonLayout } from '../../../../hall/rooms/dan/SeasonForm.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { tenDanView } from '../../../shared/dans.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlNewSeason: c10ttlNewSeason;
  }
}

/** Shows how the last season of the make-ten game ended. */
@window('ui_c10pages://c10ttlNewSeason', seasonLayout)
export class c10ttlNewSeason extends SeasonForm {
  protected override viewOf = tenDanView;

  override init(node: Node): void {
    super.init(node);
    // In this game the season's record contains no rewards, so the dans (skill ranks) are moved into their space.
    this.compared.y = -50;
  }

  protected override leave(): void {
    this.hide();
  }
}
