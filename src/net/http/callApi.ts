import { AppConfig } from '../../core/config/AppConfig.ts';
import type { ApiReply, HttpCall } from '../../core/wire/httpCalls.ts';
import { hub } from '../../hub.ts';
import type { Form } from './HttpHelper.ts';

/** Sends a call to the operator's HTTP API. Returns null if there is no reply. */
export function callApi<Data>(call: HttpCall<Data>, fields: Form = {}): Promise<ApiReply<Data> | null> {
  const { com, task, server, options } = call;
  const { seconds = 5, hasPlainReply } = options;
  const form = { ...hub.httpHelper.getForm(com, task), ...fields };
  return hub.httpHelper.request<ApiReply<Data>>(AppConfig[server], form, 1000 * seconds, hasPlainReply);
}

/** Returns the `data` of a successful reply. Otherwise, shows the player an error and returns null. */
export function dataOrShowFailure<Data>(reply: ApiReply<Data> | null): Data | null {
  if (reply?.status === 0 && reply.data) return reply.data;

  hub.UiToast.showToast('获取失败!');
  return null;
}
