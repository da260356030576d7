/** What a game's rule file says in its two tabs. */
export interface RuleFile {
  /** Of the game. */
  name?: string;
  rule?: RulePage;
  demo?: RulePage;
}

/** Entries by their place, in a list or a record. */
interface RulePage {
  info?: RuleEntry[] | Record<string, RuleEntry>;
}

/** A text, or an example hand; values and flags of its tiles are joined by ",". */
export interface RuleEntry {
  title?: string;
  /** "0" for a text. */
  type?: string | number;
  des?: string;
  handarr?: string;
  handFlag?: string;
  cpqArr?: { cpg_paiArr: TileRow }[];
  lpaiVal?: string | number;
  lpaiFlag?: string | number;
  fanNum?: string | number;
  /** The number of this kind of hand at its table. */
  pxid?: number;
}

type TileRow = { paiVal?: string | number; paiFlag?: string | number }[];

/** Its hands are listed from the dearest to the cheapest. */
const SORTED_GAME = '多宝血流';

export const isText = ({ type }: RuleEntry) => `${type}` === '0';

/** The entries in their order, without the empty ones. */
export function entriesOf(page: RulePage | undefined): RuleEntry[] {
  return Object.values(page?.info ?? {}).filter((entry) => entry && Object.keys(entry).length > 0);
}

/** The example of a kind of hand: it bears the kind's number, or lies under it. */
export function exampleFor(page: RulePage | undefined, kind: number): RuleEntry | undefined {
  const info = (page?.info ?? {}) as Record<string, RuleEntry | undefined>;
  const isUnder = info[kind]?.pxid === undefined;
  return Object.values(info).find((entry) => entry?.pxid === kind) ?? (isUnder ? info[kind] : undefined);
}

export function examplesOf({ name, demo }: RuleFile): RuleEntry[] {
  const entries = entriesOf(demo);
  const fan = ({ fanNum }: RuleEntry) => Number(fanNum) || 0;
  return name === SORTED_GAME ? entries.sort((a, b) => fan(b) - fan(a)) : entries;
}
