import { D } from '../../core/config/D.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { formatDate } from '../../core/tools/times.ts';

const DEFAULT_TEXT = '您的数据迷路了，赶快重新试试吧!';
const BANNED_STATUS = 15;
const LOGIN_TEXTS: Record<number, string | undefined> = { 1002: '登录失败,请重新登录' };

/** Returns the text shown to the player when the HTTP login fails. */
export function textOfLogin(status: number, msg: string | undefined): string {
  if (status === BANNED_STATUS) return textOfBan(msg ?? '') || DEFAULT_TEXT;
  return LOGIN_TEXTS[status] || DEFAULT_TEXT;
}

/** Returns the text shown to the player when the websocket login fails. */
export function textOfError(errorId: number | undefined): string {
  return D.errorCode[errorId ?? 0]?.errorInfo || DEFAULT_TEXT;
}

/** Returns why the player is banned, and until when. Returns `msg` unchanged if it doesn't contain this as JSON. */
function textOfBan(msg: string): string {
  try {
    const { ban_info: reason, ban_time: endSeconds } = parseRemoteJson(msg);
    const endText = formatDate('解封时间为:yyyy年MM月dd日 hh时mm分ss秒', endSeconds * 1000);
    return `${reason}\n${endText}`;
  } catch {
    return msg;
  }
}
