/*
 * Importing this module fills the asset registry as a side effect: the loop runs once and pairs
 * the addresses of each activity kind with elements from `entryButton` and `coinCard`.
 */
import { ActBtnEntrance, type EntranceVariant } from '../../../core/constants/ActBtnEntrance.ts';
import { registerAssets } from '../../../engine/assets/assets.ts';
import { ACTIVITY_KINDS } from '../../../services/activity/kinds.ts';
import { freeCoinCard, typeButton } from './addresses.ts';
import { entryButton } from './entryButton.ts';
import { coinCard } from './freeCoinCards.ts';

/** Registers the buttons of all activities at the addresses from which the activity bars load them. */
for (const [type, kind] of Object.entries(ACTIVITY_KINDS)) {
  if (!kind) continue;
  registerAssets('prefab', {
    [typeButton(Number(type))]: entryButton(kind),
    [freeCoinCard(Number(type))]: coinCard(kind),
  });
  // Types without an entry in `ActBtnEntrance` get only the two addresses above.
  for (const [variant, address] of Object.entries(ActBtnEntrance[Number(type)] ?? {})) {
    registerAssets('prefab', { [address]: entryButton(kind, variant as 'normal' | EntranceVariant) });
  }
}
