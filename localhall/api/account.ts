import { type ApiCall, type ApiCalls, BANNED, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { addAndShowItems } from '../handlers/bagItems.ts';
import { seconds } from '../Players.ts';
import { accountOf, redeemCode, sendCode } from '../phone.ts';
import { rewardOf } from '../rewards.ts';
import { PHONE_REWARD } from '../tables/globalConfig.profile.ts';

/** The maximum length of names and accounts. */
const MAX_LENGTH = 100;

export const calls: ApiCalls = {
  '1001/1': login,
  '1001/3': ({ hall, fields }) => (sendCode(hall, fields.tel) ? {} : deny(SHOW_TEXT, '手机号输入错误')),
  '1001/5': saveIdentity,
  '1001/16': bindPhone,
};

/** Signs in. An unknown account is created. */
function login({ hall, fields }: ApiCall): object {
  const account = String(fields.account || fields.openid || '');
  const regType = String(fields.regType ?? '');
  if (!account || account.length > MAX_LENGTH) return deny(SHOW_TEXT, account ? '账号过长' : '账号不能为空');
  const existing = hall.players.findAccount(regType, account);
  if (existing?.ban && existing.ban.ban_time > seconds()) return deny(BANNED, JSON.stringify(existing.ban));
  const isRefresh = fields.loginType === '1';
  if (isRefresh && existing && !hall.players.matchesPassword(existing, fields.userPwd))
    return deny(LOG_IN_AGAIN, '请重新登录');
  if (regType === 'phone' && !(isRefresh && existing) && !redeemCode(hall, account, fields.telCode)) {
    return isRefresh ? deny(LOG_IN_AGAIN, '请重新登录') : deny(SHOW_TEXT, '验证码错误');
  }
  const player = existing ?? hall.players.createPlayer(regType, account);
  const user_pwd = isRefresh && existing ? fields.userPwd : hall.players.newPassword(player);
  const session = hall.players.open(player);
  return { data: { user_id: player.user_id, ...session, reg_type: regType, user_name: account, user_pwd } };
}

/** Stores the player's real-name record. The first one earns a reward. */
function saveIdentity({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
  const card = String(fields.card);
  const name = String(fields.true_name ?? '');
  if (!/^\d{17}[\dXx]$/.test(card) || !name || name.length > MAX_LENGTH) return deny(SHOW_TEXT, '身份信息有误');
  const isFirst = !player.identity.id;
  player.identity = { id: `${card.slice(0, 4)}${'*'.repeat(10)}${card.slice(-4)}`, name };
  if (isFirst) addAndShowItems(hall, player, rewardOf(301));
  return {};
}

/**
 * Binds a phone number to the player. The account service has already checked the code; a number can only belong to one
 * account.
 */
function bindPhone({ player, hall, fields }: ApiCall): object {
  if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
  const phone = String(fields.phone);
  if (fields.account !== accountOf(phone) || hall.players.findByPhone(phone))
    return deny(SHOW_TEXT, '该手机号已被使用');
  const isFirst = !player.user.telephone;
  player.user.telephone = phone;
  if (isFirst) addAndShowItems(hall, player, rewardOf(PHONE_REWARD));
  return {};
}
