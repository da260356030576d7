import { ActiveType } from './ActiveType.ts';

/** The activities that a window can show as its own pages, by activity type. */
export type ActUiConfig = Readonly<Record<number, Readonly<{ component: string; prefabPath: string }> | undefined>>;

/** Activities that are pages of the activity center. */
export const ActMainUiConfig: ActUiConfig = {
  [ActiveType.ActTypePicture]: { component: 'UiActPicture', prefabPath: 'ui_act://prefab/uiactpicture' },
  [ActiveType.ActTypeNotice]: { component: 'UiActNotice', prefabPath: 'ui_act://prefab/uiactnotice' },
  [ActiveType.ActTypeTask]: { component: 'UiActTaskNew', prefabPath: 'ui_act://prefab/uiacttasknew' },
  [ActiveType.ActTypeAnchor]: { component: 'UiActAnchor', prefabPath: 'ui_act://prefab/uiactanchor' },
  [ActiveType.ActTypeShareGift]: { component: 'UiActShareGift', prefabPath: 'ui_act://prefab/uiactsharegift' },
  [ActiveType.ActTypeMonthSign]: { component: 'uiActMonthSign', prefabPath: 'ui_act://uiActMonthSign' },
  [ActiveType.ActTypeSubsidy]: { component: 'uiactpicture_subsidy', prefabPath: 'ui_act://uiactpicture_subsidy' },
  [ActiveType.ActTypeLevelGift]: { component: 'uiActLevelGift', prefabPath: 'ui_act://prefab/uiActLevelGift' },
  [ActiveType.ActTypeCheapGift]: { component: 'uiActCheapGift', prefabPath: 'ui_act://uiActCheapGift' },
  [ActiveType.ActTypePullNew]: { component: 'UiActPullNew', prefabPath: 'ui_act://uiactpullnew' },
  [ActiveType.ActTypeCollection]: { component: 'uiActCollection', prefabPath: 'ui_act://uiActCollection' },
  [ActiveType.ActTypeQuickToRoom]: { component: 'uiActQuickToRoom', prefabPath: 'ui_act://uiActQuickToRoom' },
  [ActiveType.ActTypeSequenceBuy]: { component: 'uiActSequenceBuy', prefabPath: 'ui_act://uiActSequenceBuy' },
  [ActiveType.ActTypeLiveReward]: { component: 'uiActLiveReward', prefabPath: 'ui_act://uiActLiveReward' },
  [ActiveType.ActBtnCollect]: { component: 'uiActBtnCollect', prefabPath: 'ui_act://uiActBtnCollect' },
  [ActiveType.ActTypeHongyunfudai]: { component: 'UiActHongyunfudai', prefabPath: 'ui_act://uiacthongyunfudai' },
  [ActiveType.ActTypeSequenceGift]: { component: 'uiActSequenceGift', prefabPath: 'ui_act://uiActSequenceGift' },
  [ActiveType.ActTypeTofraGift]: { component: 'uiActTofraGift', prefabPath: 'ui_act://uiActTofraGift' },
  [ActiveType.ActTypeHaiLao]: { component: 'uiActHaiLao', prefabPath: 'ui_act://uiActHaiLao' },
  [ActiveType.ActTypeDressExperience]: {
    component: 'uiActDressExperience',
    prefabPath: 'ui_act://uiActDressExperience',
  },
  [ActiveType.ActTypeHotSale]: { component: 'uiActHotSale', prefabPath: 'ui_act://uiActHotSale' },
  [ActiveType.ActTypeSuperGift]: { component: 'uiActSuperGift', prefabPath: 'ui_act://uiActSuperGift' },
  [ActiveType.ActTypeJigsawEncounter]: {
    component: 'uiActJigsawEncounter',
    prefabPath: 'ui_act://uiActJigsawEncounter',
  },
};

/** Activities that are pages of the window for returning players. */
export const ActUserBackUiConFig: ActUiConfig = {
  [ActiveType.ActTypeTask]: {
    component: 'uiActEveryDayTask_UserBack',
    prefabPath: 'ui_act://uiActEveryDayTask_UserBack',
  },
  [ActiveType.ActTypeCheapGift]: {
    component: 'uiActCheapGift_UserBack',
    prefabPath: 'ui_act://uiActCheapGift_UserBack',
  },
  [ActiveType.ActTypeSevenSignInGQ]: {
    component: 'uiactsevensigninUserBack',
    prefabPath: 'ui_act://uiactsevensigninUserBack',
  },
};

/** Activities that are pages of the task center in the make-ten game. */
export const ActC10ttlUiConfig: ActUiConfig = {
  [ActiveType.ActTypeSevenSignInGQ]: {
    component: 'c10ttlSevenSignin',
    prefabPath: 'ui_game_base://c10ttl/c10ttlSevenSignin',
  },
};
