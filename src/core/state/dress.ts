import type { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Component } from '../../engine/Component.ts';
import { env } from '../../engine/env.ts';
import type { Picture } from '../../engine/Picture.ts';
import type { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { AppConfig } from '../config/AppConfig.ts';
import { D, rowsOf } from '../config/D.ts';
import { serverTime } from '../tools/serverTime.ts';
import { state } from './state.ts';

declare module '../config/D.ts' {
  interface Tables {
    itemDress: ItemDressRow;
    DressCall: DressCallRow;
  }
}

export interface ItemDressRow {
  /** What to load for it. */
  dressPrefab?: string;
  dresslv?: number;
}

/** A period in which dresses can be drawn, and after it bought. Seconds. */
export interface DressCallRow {
  starttime: number;
  endtime: number;
  shopendtime: number;
  /** 1 while they are drawn, 2 while they are only bought; not part of the table. */
  style?: 1 | 2;
}
