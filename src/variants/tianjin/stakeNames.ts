/** Names of the stakes that players can choose before the deal, starting with no stake. */
export const STAKE_NAMES = ['不下', '一炮', '二炮', '三炮', '四炮'];
