import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { gathered } from '../gathered.ts';

/** The games' rule files by their path in "ab_rule". A game's folder exports them as `ruleTexts` in `ruleTexts.ts`. */
export const ruleFiles = gathered<RuleFile>(import.meta.glob('../*/ruleTexts.ts', { eager: true }), 'ruleTexts');
