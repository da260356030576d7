import { AppConfig } from '../../../core/config/AppConfig.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { showNotOpenYet } from '../../../core/tools/showNotOpenYet.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { openPage } from '../../start/openPage.ts';

/** Returns the address of the chat with customer service; empty if the operator has none. */
export function serviceLink(): string {
  const { KEFU_URL } = AppConfig;
  return KEFU_URL && `${KEFU_URL}/live800/qy?show_close_btn=1&extra=tavo.${globalData.myUid}`;
}

/** Opens the chat with customer service, if there is one. */
export function openService(): void {
  if (env.miniGame) hub.miniGame.openCustomerServiceConversation({ is_fast_send_card: false });
  else if (!serviceLink()) showNotOpenYet();
  else if (env.os === 'android') openPage(serviceLink());
  else showForm('UiHtml');
}
