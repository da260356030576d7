/*
 * Feeds the pages of lobbyPages to the shared rules window and opens help entry 8020 for the full
 * rules. The import of rulePictures.ts binds no name: it is there for what that module does when
 * it loads.
 */
import { lobbyPages, pagesLayout, RulePages } from '../../../hall/school/rules/RulePages.ts';
import '../../../hall/school/rules/rulePictures.ts';
import { showHelp } from '../../../hall/widgets/showHelp.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    mjxxlImgRule: mjxxlImgRule;
  }
}

const HELP_ID = 8020;

/** Shows the rules of the tile-matching game in pictures. */
@window('ui_mjxxl://mjxxlImgRule', pagesLayout)
export class mjxxlImgRule extends RulePages {
  protected readonly source = lobbyPages;
  protected override readonly missing = 'mjxlxlimgrule:';

  protected override openFullRules(): void {
    showHelp(HELP_ID);
  }
}
