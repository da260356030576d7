import { entriesOf, isText, type RuleFile } from '../src/hall/school/rules/ruleFile.ts';

/** The example hands in the rules of a game, as tile values. The last tile in `hand` is the winning one. */
export const ruleExamples = ({ demo }: RuleFile) =>
  entriesOf(demo).flatMap((entry) => {
    if (isText(entry)) return [];
    const { title = '', fanNum, handarr = '', lpaiVal, cpqArr = [] } = entry;
    const melds = cpqArr.map(({ cpg_paiArr }) => cpg_paiArr.map(({ paiVal }) => Number(paiVal)));
    return [{ title, times: Number(fanNum), hand: [...handarr.split(','), lpaiVal].map(Number), melds }];
  });
