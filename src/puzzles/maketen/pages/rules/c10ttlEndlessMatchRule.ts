/*
 * Feeds the rules window of the endless game: pictures, their titles and the name come from a
 * single level row, and the full rules open as a help page. The paging itself is left to the base
 * class, which gets its content through source.
 */
import { D } from '../../../../core/config/D.ts';
import { pagesLayout, RulePages } from '../../../../hall/school/rules/RulePages.ts';
import '../../../../hall/school/rules/rulePictures.ts';
import { showHelp } from '../../../../hall/widgets/showHelp.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { ENDLESS_HELP_ID, ENDLESS_ROW } from '../../levels.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlEndlessMatchRule: c10ttlEndlessMatchRule;
  }
}
declare module '../../levels.ts' {
  interface LevelRow {
    /** Pictures that explain the game, and their titles. */
    rule_img?: string[] | null;
    rule_img_des?: string[] | null;
  }
}

/** Explains the endless game in pictures. */
@window('ui_c10pages://c10ttlEndlessMatchRule', pagesLayout)
export class c10ttlEndlessMatchRule extends RulePages {
  /**
   * A missing level row falls back to an empty object, so all three values are then undefined
   * instead of the destructuring throwing.
   */
  protected readonly source = () => {
    const { rule_img: pictures, rule_img_des: titles, levelName: name } = D.levelConfig[ENDLESS_ROW] ?? {};
    return { pictures, titles, name };
  };

  protected override openFullRules(): void {
    showHelp(ENDLESS_HELP_ID);
  }
}
