/** Addresses of buttons that only special bars use, by activity type. */
export const typeButton = (type: number) => `ui_act://prefab/actBtn/actType_${type}`;
export const freeCoinCard = (type: number) => `ui_act://prefab/freeCoin/act_${type}`;
