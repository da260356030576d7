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
  /**
   * Addresses of the assistant's portrait, of her full picture, and of the picture that is shown when she plays for the
   * player at a table.
   */
  headShow: string;
  avatar: string;
  BodyShow: string;
  /** 1 is common, 2 advanced, 3 elite. */
  quality: number;
  /** Maximum number of stars that the assistant can get by upgrades. */
  maxLevel: number;
  /** Id of the goods that unlock the assistant. */
  shopID: number;
  /** How many times a day a player can give the assistant coins, without the extra times for members. */
  giveCoinsLimit: number;
  /** Prices of the day's coin presents in order. The last price also applies to all further ones. */
  giveCoinsCost: number[];
  /** Energy that it costs to send the assistant out to play, and the minimum energy that she needs for it. */
  crusadeCost: number[];
  crusadeMinCost: number;
  /** Percentage of her coins that the assistant loses if the player calls her back early. */
  stopPunish: number;
  /** Order for lists of the assistants' hands. Not used at present. */
  showListID: number;
  /** Names and pictures of the lucky bags, by kind. */
  crusadeBonusName: string[];
  crusadeBonusPic: string[];
}

/** Price and effect of upgrading an assistant by one star. */
export interface StarRow {
  costItemID: number[];
  costItemCount: number[];
  /** Maximum energy of an assistant with this star. */
  VITlimit: number;
}

/** What an item is used for. */
export const UseType = { EXPERIENCE: 1, ENERGY: 2, GIFT: 3 } as const;

export interface LoveItemRow {
  /** Id of the item. */
  id: number;
  /** One of `UseType`. */
  type: number;
  addval: number;
  /** The assistant for whom this present counts twice. */
  ASid: number;
}

/** How an assistant is shown. Animations are ids of `assisAnime`. */
interface FigureRow {
  resPath: string;
  /** The idle animation, and the greeting played from time to time. */
  standbyAni: number[];
  interactionAni: number[];
  clickAni: number[];
  /** Position of the speech bubble. */
  boneOffset: number[];
}

interface MoveRow {
  animName: string;
  /** Texts of which she says one during the animation, and their sounds. She stays silent if there are none. */
  txts?: string[];
  sounds?: string[];
}
