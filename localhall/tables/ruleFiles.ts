import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { ruleTexts as battleRooms } from '../battleroom/ruleTexts.ts';
import { cardRules } from '../cards/ruleTexts.ts';
import { chess } from '../chess/ruleFile.ts';
import { ruleTexts as duels } from '../duel/ruleTexts.ts';
import { guiyang } from '../gyzj/ruleFile.ts';
import { changsha, changshaWild } from '../hunancs/ruleFile.ts';
import { ruleTexts as redDragons } from '../hzmj/ruleTexts.ts';
import { ruleTexts as shownHands } from '../kawuxing/ruleTexts.ts';
import { ruleTexts as kaikoufan } from '../kkf/ruleTexts.ts';
import { ruleTexts as winningKongs } from '../lymj/ruleTexts.ts';
import { buyTiles } from '../mahjong/BuyTilesRules.ts';
import { ruleTexts as mahjong } from '../mahjong/ruleTexts.ts';
import { marketRules } from '../market/ruleTexts.ts';
import { ruleTexts as declared } from '../shanxi/ruleTexts.ts';
import { ruleTexts as tianjin } from '../tianjin/ruleTexts.ts';
import { zodiacRules } from '../zodiac/ruleTexts.ts';

/** Rule files of games by their path in "ab_rule". */
export const ruleFiles: Record<string, RuleFile> = {
  rule_4003: chess,
  rule_4133: guiyang,
  rule_4136: changsha,
  rule_4145: buyTiles,
  rule_4149: changshaWild,
  ...cardRules,
  ...mahjong,
  ...duels,
  ...redDragons,
  ...winningKongs,
  ...kaikoufan,
  ...marketRules,
  ...shownHands,
  ...declared,
  ...tianjin,
  ...zodiacRules,
  ...battleRooms,
};
