/** The windows in which activities come up by themselves. */
// biome-ignore format: names fill the lines
export const POPUP_WINDOWS = [
  'UiActLotteryWheel', 'UiActPullNew', 'UiActSubsidy', 'uiActFirstPayGift', 'uiActMonthSign', 'UiActMain',
  'uiActCheapGift', 'uiActDragonBoat', 'uiActTreasuryCome', 'uiActKingComeBack', 'uiActKingComeBack_simple',
  'uiActCheapbean', 'uiActSurpriseGift', 'uiActSignIn', 'uiActCheapGift_JieRi', 'uiActQuickToRoom',
  'uiActCollection_JieRi', 'uiActRevengeGift', 'UiBountyMainNew', 'UiActGameHongbao', 'UiActFreeHongbao',
  'UiActTimeLogin', 'UiActSevenSignIn', 'UiActSevenSignInGQ', 'UiActSevenSignInYD', 'UiActSevenSignInCJ',
  'UiActHongyunfudai', 'uiActMonthCard', 'uiActFirstPay', 'uiActFirstPayNew', 'uiActSnipeZB', 'uiActPayBackDouble',
  'uiActAirddropGift', 'uiActStagecomebackGift', 'uiActHaiLao', 'uiActRebornPackage', 'uiActThreeDaysGift',
  'uiActLimitlessGift', 'uiActLimitlessGift_Get', 'uiActEveryDayTask', 'uiActPayBackDouble_New',
  'uiActSuperMonthCard', 'uiActInfinitePlay',
] as const;
