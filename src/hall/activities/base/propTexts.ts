import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { amountOf } from '../../../services/player/rewards/rewards.ts';

/** Returns the amount of an item with its unit. */
export const amountText = (prop: Prop): string => amountOf(prop) + (D.itemList[prop.prop_id]?.itemUnit ?? '');

export const iconOf = (itemId: number): string | undefined => D.itemList[itemId]?.itemIcon;
