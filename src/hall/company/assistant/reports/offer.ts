import type { AssistantReport } from '../../../../core/wire/hall/assistants.ts';

/** What the player pays with, of a report's `busness_type`. */
export const OfferType = { NONE: 0, ADVERT: 1, DIAMONDS: 2 } as const;

/** So many times as much of what a dispatch has brought. */
export interface Offer {
  type: number;
  times: number;
  diamonds: number;
}

export const NO_OFFER: Offer = { type: OfferType.NONE, times: 1, diamonds: 0 };

/** Losses are not made more. */
export const offerIn = ({ gold_nums, busness_type, busness_times, diamond_nums }: AssistantReport): Offer =>
  gold_nums > 0 && busness_type ? { type: busness_type, times: busness_times, diamonds: diamond_nums } : NO_OFFER;
