/** A kind of hand that is called out for a win. */
export interface WinKind {
  name: string;
  /** 1 is said in passing, 2 stands large before the winner, and 3 before everybody. */
  level?: 1 | 2 | 3;
}

/** By the numbers that the server tells. */
export type WinKinds = Readonly<Record<number, WinKind | undefined>>;

const PLAIN = '平胡';
/** The same where a hand is worth nothing by itself. */
const POOR = '屁胡';

export const WIN_KINDS: WinKinds = {
  40: { name: '对对胡' },
  43: { name: '七对' },
  44: { name: '豪华七对' },
  48: { name: '清一色' },
  53: { name: '呼叫转移' },
  54: { name: '退税' },
  63: { name: PLAIN },
  61: { name: '自摸' },
  62: { name: '抢杠胡' },
  66: { name: '杠上开花' },
  67: { name: '海底捞月' },
};

/** What is called out beside the win itself: that there is nothing more to it needs no word. */
export const calledOut = (ids: readonly number[], kinds: WinKinds): WinKind[] =>
  ids.flatMap((id) => kinds[id] ?? []).filter(({ name }) => name !== PLAIN && name !== POOR);

/** The other way round, for the server: the numbers of what a hand is called. */
export const numbersOf = (names: readonly string[], kinds: WinKinds): number[] =>
  names.flatMap((name) => Object.keys(kinds).filter((id) => kinds[Number(id)]!.name === name)).map(Number);
