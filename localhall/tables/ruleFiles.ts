import { entriesOf, examplesOf, type RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { mergeModules } from '../mergeModules.ts';

/** The games' rule files by their path in "ab_rule". A game's folder exports them as `ruleTexts` in `ruleTexts.ts`. */
export const ruleFiles = mergeModules<RuleFile>(import.meta.glob('../*/ruleTexts.ts', { eager: true }), 'ruleTexts');

/** The same rules for friend rooms, where only the text is shown. The winning hands are therefore part of it. */
export const friendsRuleFiles: Record<string, RuleFile> = Object.fromEntries(
  Object.entries(ruleFiles).map(([path, file]) => {
    const info = [...entriesOf(file.rule), ...examplesOf(file)];
    return [`${path}_friends`, { name: file.name, rule: { info } }];
  }),
);
