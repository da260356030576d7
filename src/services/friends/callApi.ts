import { hub } from '../../hub.ts';

const COMMAND = 1011;

/**
 * Returns the `data` of the HTTP API's response. Returns null if there is none; the player has already seen an error.
 */
export async function callApi(address: string, task: number, fields: Record<string, string> = {}): Promise<any> {
  const { httpHelper } = hub;
  const reply = await httpHelper.request(address, { ...httpHelper.getForm(COMMAND, task), ...fields });
  if (reply?.status === 0 && reply.data) return reply.data;
  hub.UiToast.showToast('获取失败!');
  return null;
}
