import { onOffManager } from '../../core/config/OnOffManager.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';

/** Whether anything may be sold for money on this platform. */
export function allowPay(): boolean {
  const isSelling = () => onOffManager.getOnff('hall_market');
  if (env.miniGame) return env.os !== 'ios' || (hub.accountManager.canCharge === 1 && isSelling());
  if (env.native) return (env.os === 'ios' || env.os === 'android') && isSelling();
  return env.browser;
}
