import type { AssistantReport } from '../../../../core/wire/hall/assistants.ts';

/** How the player pays for the offer in a report (`busness_type`). */
export const OfferType = { NONE: 0, ADVERT: 1, DIAMONDS: 2 } as const;

/** An offer to multiply by `times` what an assistant has won while she was sent out to play. */
export interface Offer {
  type: number;
  times: number;
  diamonds: number;
}

export const NO_OFFER: Offer = { type: OfferType.NONE, times: 1, diamonds: 0 };

/** Returns the offer in a report, or `NO_OFFER` if there is none or the assistant hasn't won any coins. */
export const offerFor = ({ gold_nums, busness_type, busness_times, diamond_nums }: AssistantReport): Offer =>
  gold_nums > 0 && busness_type ? { type: busness_type, times: busness_times, diamonds: diamond_nums } : NO_OFFER;
