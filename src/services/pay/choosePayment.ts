import { AppConfig } from '../../core/config/AppConfig.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { ChannelType } from '../../net/login/channels.ts';
import type { ChannelName } from './channels.ts';

const distributorChannels: Record<string, ChannelName | undefined> = {
  [ChannelType.VARNOK]: 'VarnockPayment',
  [ChannelType.DOUYIN]: 'DouyinPayment',
  [ChannelType.HUAWEI]: 'HuaWeiPayment',
  [ChannelType.OPPO]: 'OppoPayment',
  [ChannelType.VIVO]: 'VIVOPayment',
  [ChannelType.YYB]: 'YYBPayment',
  [ChannelType.QIHOO]: 'QihooPayment',
  [ChannelType.DOUYU]: 'DouYuPayment',
};

/** Returns the payment channel of this installation, or undefined if nothing can be paid here. */
export function currentChannelName(): ChannelName | undefined {
  if (env.miniGame) return env.os === 'ios' ? 'KeFuPayment' : 'wxMidasPayment';
  if (env.native && env.os === 'ios') return 'ApplePayment';
  if (env.native) return env.os === 'android' ? distributorChannels[AppConfig.channelName] : undefined;
  if (env.browser) return hub.Gh5Sdk.isInIframe() ? 'h5Payment' : 'wxMidasPayment';
  return undefined;
}

let chosenName: ChannelName | undefined;

/**
 * Returns the payment channel that was current at the first call. The client calls this at its start, because the login
 * may change the values on which the channel depends.
 */
export function choosePayment(): ChannelName | undefined {
  chosenName ??= currentChannelName();
  return chosenName;
}
