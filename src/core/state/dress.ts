import type { Figure } from '../../engine/animation/figures.ts';
import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import { env } from '../../engine/env.ts';
import { trackLatest } from '../../engine/trackLatest.ts';
import { hub } from '../../hub.ts';
import { AppConfig } from '../config/AppConfig.ts';
import { D, rowsOf } from '../config/D.ts';
import { serverTime } from '../tools/serverTime.ts';
import { isAmongFriends } from './currentTable.ts';
import { state } from './state.ts';

declare module '../config/D.ts' {
  interface Tables {
    itemDress: ItemDressRow;
    DressCall: DressCallRow;
  }
}

/** A skin. Which of the fields it has depends on its type. */
export interface ItemDressRow {
  /** The type of the skin, one of `kOrnamentType`. */
  dressType?: number;
  /** Full name of the skin, which usually also says what kind of skin it is. */
  dressAlias?: string;
  /** Short name of the skin, for places where it is clear what kind of skin it is. */
  dressName?: string;
  /** A sentence that describes the skin. */
  dressDes?: string;
  /** How to get the skin if it isn't for sale. */
  buydescribe?: string;
  /** Quality of the skin, from 0 (lowest) to 3. */
  qualityLv?: number;
  /** What to load for the skin: a name or a complete address, depending on the kind of skin. */
  dressPrefab?: string;
  /** Address of the skin's picture in lists. */
  dressIcon?: string;
  /** Address of the picture or figure that shows the skin in a shop. */
  dressPreview?: string;
  /** Address of a large picture that shows what the skin looks like in use. */
  SpecialPreview?: string;
  /** Level of a table skin. The players at a table see the one with the highest level. */
  dresslv?: number;
  /** 1 for a desk that is shown from above when its owner sits down. */
  enter_animation?: number;
  /**
   * If 1, the player's figure is hidden while this scene is the hall's background, although the name suggests the
   * opposite.
   */
  show_role?: number;
  /** Color of the text in a chat frame, as "#rrggbb". */
  font_color?: string;
  /** How much a player's charm changes when they are hit by the thrown item. */
  charm?: number;
  /** Seconds until the item can be thrown again. */
  Countdown?: number;
}

/** A period in which skins can first be drawn, and later only bought. Times are in seconds. */
export interface DressCallRow {
  starttime: number;
  endtime: number;
  shopendtime: number;
  /** Computed from the times above; not part of the file. */
  style?: SummonPhase;
}

/** At first, new skins can be won in draws. Afterwards, they can only be bought. */
export const SummonPhase = { DRAW: 1, SHOP: 2 } as const;
type SummonPhase = (typeof SummonPhase)[keyof typeof SummonPhase];

type DressId = number | null | undefined;

const dressRow = (dressId: DressId) => D.itemDress[dressId ?? 0];

/** Returns the desk model to load. Old packages for iOS show some desks without animation. */
export function adapt_desk(deskName: string): string {
  const isOldPackage = env.os === 'ios' && AppConfig.versionCode <= state.ios_not_skeleton_Code;
  const isAnimated = state.skeleton_desk.includes(deskName);
  return isOldPackage && isAnimated ? `${deskName}_ios` : deskName;
}

/** The model of a player's equipped desk; empty for the plain one, which friend rooms always use. */
export function deskModelOf(dressId: DressId): string {
  if (isAmongFriends()) return '';
  const model = dressRow(dressId)?.dressPrefab;
  return model ? adapt_desk(model) : '';
}

/**
 * Shows a player's portrait frame. In friend rooms everybody has the plain one. Returns null if the frame couldn't be
 * loaded, or is no longer needed when it has been loaded.
 */
export async function setUserHeadframe(dressId: DressId, skeleton: Skeleton): Promise<Figure | null> {
  const isCurrent = trackLatest(skeleton);

  const ownFrame = isAmongFriends() ? undefined : dressRow(dressId)?.dressPrefab;
  const frame = ownFrame || 'headframe_default';
  const figure = await hub.assetHelper.load_res(`ui_hall://static/headframe/${frame}`, 'skeleton');
  if (!figure || !isCurrent()) return null;

  skeleton.figure = figure;
  skeleton.animation = 'animation';

  return figure;
}

/**
 * Returns the current period of the summon, which is a prize draw for skins. If there are several, returns the last one
 * in the table. Its `style` says whether skins can be won in the draw or only bought.
 */
export function dressSummon_IsOpen(): DressCallRow | null {
  const now = serverTime.now() / 1000;
  let openPeriod: DressCallRow | null = null;
  for (const row of rowsOf(D.DressCall)) {
    const canDraw = row.starttime <= now && now <= row.endtime;
    const canBuy = row.endtime <= now && now <= row.shopendtime;
    if (!canDraw && !canBuy) continue;

    row.style = canDraw ? SummonPhase.DRAW : SummonPhase.SHOP;
    openPeriod = row;
  }

  return openPeriod;
}
