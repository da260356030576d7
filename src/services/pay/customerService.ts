import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Api } from '../../core/wire/httpCalls.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { callApi } from '../../net/http/callApi.ts';
import { SharePointType } from '../../net/share/SharePointType.ts';
import type { PaymentOrder } from './order.ts';

/** Lets the player pay in the chat with customer service, where the platform allows no other way. */
export async function iosPay(order: PaymentOrder): Promise<void> {
  const { goods_id, act_id = 0, act_type = 0, target_id = 0, client_data = '' } = order;
  const goodsAndPlayer = {
    goods_id: `${goods_id}`,
    goods_num: '1',
    amount: '1',
    uid: `${globalData.myUid}`,
    openid: hub.loginService.getOpenId(),
    apkid: `${AppConfig.ApkID}`,
    good_name: D.shopGoods[goods_id]?.goods_name ?? '',
  };
  const activity = { act_id: `${act_id}`, act_type: `${act_type}`, target_id: `${target_id}` };
  void saveOrder({ ...goodsAndPlayer, other_data: client_data, ...activity });

  const share = hub.shareHelper.getShareConfig(SharePointType.type_30);
  if (!share) {
    log.info('分享客服，配置错误');
    return;
  }

  const invitation = { inviteUid: `${globalData.myUid}`, invitePosition: `${SharePointType.type_30}` };
  hub.miniGame.openCustomerServiceConversation({
    is_fast_send_card: true,
    title: share.title,
    img_url: share.imageUrl,
    query: { ...goodsAndPlayer, ...invitation, other_data: client_data, ...activity },
  });
}

/** Stores the order on the server, where customer service can look it up. */
async function saveOrder(record: object): Promise<void> {
  const response = await callApi(Api.saveOrder, { ...record });
  if (!response) log.info('订单储存失败');
}

/**
 * Returns the data about the order that customer service forwards to the server. The server returns `mark` and `type`
 * after the payment, so that the client recognizes its order.
 */
export function clientData({ param = {} }: PaymentOrder): string {
  const { window_flag, act_id, act_type, new_target_id, type, mark } = param as Record<string, unknown>;
  return JSON.stringify({
    window_flag: window_flag || 1,
    act_id: act_id || 0,
    act_type: act_type || 0,
    new_target_id: new_target_id || 0,
    is_sandbox: 0,
    openid: hub.loginService.getOpenId(),
    apkid: AppConfig.ApkID,
    wechat_game_index: AppConfig.wechat_game_index,
    type,
    mark,
  });
}
