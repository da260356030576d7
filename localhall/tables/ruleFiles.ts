import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { mergeModules } from '../mergeModules.ts';

/** The games' rule files by their path in "ab_rule". A game's folder exports them as `ruleTexts` in `ruleTexts.ts`. */
export const ruleFiles = mergeModules<RuleFile>(import.meta.glob('../*/ruleTexts.ts', { eager: true }), 'ruleTexts');
