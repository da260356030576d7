import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { gathered } from '../gathered.ts';

/** Rule files of games by their path in "ab_rule"; a folder's `ruleTexts.ts` exports them under this name. */
export const ruleFiles = gathered<RuleFile>(import.meta.glob('../*/ruleTexts.ts', { eager: true }), 'ruleTexts');
