import { AppConfig } from '../../core/config/AppConfig.ts';
import { globalData } from '../../core/state/GlobalData.ts';

/** The chat with customer service; empty where the operator has none. */
export function serviceLink(): string {
  const { KEFU_URL } = AppConfig;
  return KEFU_URL && `${KEFU_URL}/live800/qy?show_close_btn=1&extra=tavo.${globalData.myUid}`;
}
