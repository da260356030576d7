/** The modules of the push message, whose activities are counted separately. */
export const RedPointModule = {
  Act_Notice: 1,
  Act_Pic: 2,
  Ui_Welfare: 3,
  Ui_ActCenter_ActTag: 4,
  Ui_ActCenter_WelfareTag: 5,
  Ui_ActCenter_NoticeTag: 6,
  Ui_ActCenter_FreeAct: 7,
} as const;

/** Modules whose lists of activities are ignored. */
export const WITHOUT_ACTIVITIES: readonly number[] = [
  RedPointModule.Act_Notice,
  RedPointModule.Act_Pic,
  RedPointModule.Ui_Welfare,
];

/** The tab or button that shows the total of a module's activities. */
export const TOTAL_POINT_IDS: Record<number, number[]> = {
  [RedPointModule.Ui_ActCenter_ActTag]: [21],
  [RedPointModule.Ui_ActCenter_WelfareTag]: [22],
  [RedPointModule.Ui_ActCenter_NoticeTag]: [23],
  [RedPointModule.Ui_ActCenter_FreeAct]: [10],
};
