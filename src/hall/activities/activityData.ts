/*
 * Adds type declarations to the `ActivityData` interface of the activity services, so that each
 * activity type listed here is tied to the shape of its details. The shapes stay next to the
 * windows and pages they belong to, and the services need not import them. With nothing but type
 * imports and a declaration, it adds no behaviour at run time.
 */
import type { ActiveType as A } from '../../core/constants/ActiveType.ts';
import type { NoticeData } from '../../ui/rules/UiActNotice.ts';
import type { PictureData } from '../../ui/rules/UiActPicture.ts';
import type { RoomCardsData } from './gifts/cards/uiActDoubleCardPack.ts';
import type { MonthCardData } from './gifts/cards/uiActMonthCard.ts';
import type { HolidayData } from './minigames/collections/uiActHolidayCollection.ts';
import type { InvitationData } from './others/invitation.ts';
import type { SecondCoinData } from './others/secondCoin.ts';
import type { DayPassData } from './passes/days/dayPass.ts';
import type { SeasonConfig, SeasonTasks, SeasonUser } from './passes/season/season.ts';
import type { ReliefData } from './relief/relief.ts';
import type { MonthData } from './signIn/monthDays.ts';
import type { SevenDaysData } from './signIn/sevenDays.ts';
import type { TimeLoginData } from './signIn/timeSlots.ts';
import type { SignData } from './signIn/uiActSignIn.ts';
import type { VipSignData } from './signIn/uiActVipSignin.ts';
import type { TasksData } from './taskPages/TaskPage.ts';

declare module '../../services/activity/activityTypes.ts' {
  interface ActivityData {
    [A.ActTypeMonthSign]: MonthData;
    /**
     * Two shapes are possible for this one type, so code that reads the details must narrow the
     * union before it uses fields that just one of them has.
     */
    [A.ActTypeMonthCard]: MonthCardData | RoomCardsData;
    [A.ActTypeBounty]: DayPassData;
    [A.ActTypeSign]: SignData;
    [A.ActTypeVipSignin]: VipSignData;
    [A.ActTypeSevenSignIn]: SevenDaysData;
    [A.ActTypeSevenSignInGQ]: SevenDaysData;
    [A.ActTypeTimeLogin]: TimeLoginData;
    [A.ActTypeTask]: TasksData;
    [A.ActTypeHolidayCollection]: HolidayData;
    [A.ActTypePicture]: PictureData;
    [A.ActTypeNotice]: NoticeData;
    [A.ActTypeSubsidy]: ReliefData;
    [A.ActTypePullNew]: InvitationData;
    [A.ActTypeSecondCoin]: SecondCoinData;
    /**
     * Configuration, user state and tasks share this key, so the type number alone doesn't tell
     * which of the three a value is.
     */
    [A.ActTypeQsl]: SeasonConfig | SeasonUser | SeasonTasks;
  }
}
