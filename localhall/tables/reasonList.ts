import { ChangeReason } from '../changeReasons.ts';
import type { TableRows } from '../resources.ts';

/** Reasons why a player has got or lost something. */
export const reasonList: TableRows<'reasonList'> = {
  id: 'id',
  rows: [
    { id: ChangeReason.PLAYED, reason_des: '对局结算' },
    { id: ChangeReason.BOUGHT, reason_des: '商城购买' },
    { id: ChangeReason.TASK, reason_des: '任务奖励' },
    { id: ChangeReason.USED, reason_des: '使用道具' },
    { id: ChangeReason.MAIL, reason_des: '邮件附件' },
    { id: ChangeReason.LEVEL, reason_des: '等级奖励' },
    { id: ChangeReason.ACHIEVEMENT, reason_des: '成就奖励' },
    { id: ChangeReason.ACTIVITY, reason_des: '参加活动' },
    { id: ChangeReason.VIP, reason_des: 'VIP特权' },
    { id: ChangeReason.TOWN, reason_des: '小镇' },
    { id: ChangeReason.SUMMON, reason_des: '召唤' },
    { id: ChangeReason.TOURNAMENT, reason_des: '比赛报名' },
    { id: ChangeReason.NEW_PLAYER, reason_des: '新手礼包' },
  ],
};
