import { hub } from '../../hub.ts';

const API_COMMAND = 1011;

/**
 * Returns the `data` of the HTTP API's response. Returns null if there is none; the player has already seen an error.
 */
export async function callApi(address: string, task: number, fields: Record<string, string> = {}): Promise<any> {
  const { httpHelper } = hub;
  const response = await httpHelper.request(address, { ...httpHelper.getForm(API_COMMAND, task), ...fields });
  if (response?.status === 0 && response.data) return response.data;

  hub.UiToast.showToast('获取失败!');
  return null;
}
