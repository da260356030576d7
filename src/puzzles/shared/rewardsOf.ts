import type { Prop } from '../../core/wire/Prop.ts';
import { mergeProps, toProps } from '../../services/player/items.ts';

/** Returns rewards from a row's lists of items and counts: each item once, sorted by ID. */
export const rewardsOf = (items?: readonly number[], counts?: readonly number[]): Prop[] =>
  mergeProps(toProps(items, counts)).sort((a, b) => a.prop_id - b.prop_id);
