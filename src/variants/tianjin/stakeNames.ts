/** Names of the stakes that can be chosen before the deal. */
export const STAKE_NAMES = ['不下', '一炮', '二炮', '三炮', '四炮'];
