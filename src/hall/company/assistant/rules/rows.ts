declare module '../../../../core/config/D.ts' {
  interface Tables {
    assistant: AssistantRow;
    EXPUP: StarRow;
    LoveItem: LoveItemRow;
    assisEffect: FigureRow;
    assisAnime: MoveRow;
    assisSwich: { roomId: number[] };
  }
}

/** A kind of assistant. */
export interface AssistantRow {
  assistant_id: number;
  name: string;
  desc: string;
  /** Addresses of her portrait, of her whole picture, and of the one in which she takes over at a table. */
  headShow: string;
  avatar: string;
  BodyShow: string;
  /** 1 common, 2 fine, 3 best. */
  quality: number;
  /** The highest star. */
  maxLevel: number;
  /** The goods that unlock her. */
  shopID: number;
  /** Presents of coins a day, without those for members. */
  giveCoinsLimit: number;
  /** What they cost, one after another; the last price stays. */
  giveCoinsCost: number[];
  /** The energy that a dispatch takes, and with which it begins at the least. */
  crusadeCost: number[];
  crusadeMinCost: number;
  /** Percentage of what a dispatch holds, taken when she is called back. */
  stopPunish: number;
  /** Her place in lists of hands. */
  showListID: number;
  /** Names and pictures of the lucky bags, by kind. */
  crusadeBonusName: string[];
  crusadeBonusPic: string[];
}

/** What a star takes, and brings. */
export interface StarRow {
  costItemID: number[];
  costItemCount: number[];
  /** The most energy. */
  VITlimit: number;
}

/** What an item is used for. */
export const UseType = { EXPERIENCE: 1, ENERGY: 2, GIFT: 3 } as const;

export interface LoveItemRow {
  /** The item. */
  id: number;
  /** Of `UseType`. */
  type: number;
  addval: number;
  /** For whom a gift counts twice. */
  ASid: number;
}

/** How an assistant is shown; the moves are ids of `assisAnime`. */
interface FigureRow {
  resPath: string;
  /** At rest, and now and then in between. */
  standbyAni: number[];
  interactionAni: number[];
  clickAni: number[];
  /** Where the bubble stands. */
  boneOffset: number[];
}

interface MoveRow {
  animName: string;
  /** What she may say with it, and how that sounds; she is silent where the table has nothing. */
  txts?: string[];
  sounds?: string[];
}
