/** Modules of the push message `redDotsChanged`. The activities of each module are counted separately. */
export const RedPointModule = {
  Act_Notice: 1,
  Act_Pic: 2,
  Ui_Welfare: 3,
  Ui_ActCenter_ActTag: 4,
  Ui_ActCenter_WelfareTag: 5,
  Ui_ActCenter_NoticeTag: 6,
  Ui_ActCenter_FreeAct: 7,
} as const;

/** Modules of the push message `redDotsChanged` whose lists of activities are ignored. */
export const WITHOUT_ACTIVITIES: readonly number[] = [
  RedPointModule.Act_Notice,
  RedPointModule.Act_Pic,
  RedPointModule.Ui_Welfare,
];

/** Ids of the red points that show the total of a module's activities, on a tab or a button. */
export const TOTAL_POINT_IDS: Record<number, number[]> = {
  [RedPointModule.Ui_ActCenter_ActTag]: [21],
  [RedPointModule.Ui_ActCenter_WelfareTag]: [22],
  [RedPointModule.Ui_ActCenter_NoticeTag]: [23],
  [RedPointModule.Ui_ActCenter_FreeAct]: [10],
};
