/** Addresses by activity type: the buttons in an `ActBtnTypeBar`, and the cards in the list of free coins. */
export const typeButton = (type: number) => `ui_act://prefab/actBtn/actType_${type}`;
export const freeCoinCard = (type: number) => `ui_act://prefab/freeCoin/act_${type}`;
