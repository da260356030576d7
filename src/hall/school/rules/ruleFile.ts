/** Content of a game's rule file: the text of the rules, and examples of winning hands. */
export interface RuleFile {
  /** Name of the game. */
  name?: string;
  rule?: RulePage;
  demo?: RulePage;
}

/** Entries of one tab, in a list or in a record with their positions as keys. */
interface RulePage {
  info?: RuleEntry[] | Record<string, RuleEntry>;
}

/** An entry of the rules: a text or an example hand. Values and flags of the tiles are separated by ",". */
export interface RuleEntry {
  title?: string;
  /** "0" if the entry is a text, otherwise it is an example hand. */
  type?: string | number;
  des?: string;
  handarr?: string;
  handFlag?: string;
  cpqArr?: { cpg_paiArr: TileRow }[];
  lpaiVal?: string | number;
  lpaiFlag?: string | number;
  fanNum?: string | number;
  /** The number by which the table identifies this kind of winning hand. */
  pxid?: number;
}

export type TileRow = { paiVal?: string | number; paiFlag?: string | number }[];

/** Name of the game whose winning hands are listed by value, with the highest first. */
const SORTED_GAME = '多宝血流';

export const isText = ({ type }: RuleEntry) => `${type}` === '0';

/** Returns the entries of a tab in their order, without the empty ones. */
export function entriesOf(page: RulePage | undefined): RuleEntry[] {
  return Object.values(page?.info ?? {}).filter((entry) => entry && Object.keys(entry).length > 0);
}

/** Returns the example for a kind of winning hand: the entry with this `pxid`, or else the one with this key. */
export function exampleFor(page: RulePage | undefined, kind: number): RuleEntry | undefined {
  const entriesByKey = (page?.info ?? {}) as Record<string, RuleEntry | undefined>;
  const numberedEntry = Object.values(entriesByKey).find((entry) => entry?.pxid === kind);
  if (numberedEntry) return numberedEntry;
  const keyedEntry = entriesByKey[kind];
  // If this entry has a `pxid`, that number is another one, so the entry explains another kind of winning hand.
  return keyedEntry?.pxid === undefined ? keyedEntry : undefined;
}

/** Returns the example hands in the order in which they are shown. */
export function examplesOf({ name, demo }: RuleFile): RuleEntry[] {
  const entries = entriesOf(demo);
  const fanCount = ({ fanNum }: RuleEntry) => Number(fanNum) || 0;
  return name === SORTED_GAME ? entries.sort((a, b) => fanCount(b) - fanCount(a)) : entries;
}
