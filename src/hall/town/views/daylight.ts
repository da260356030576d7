import { globalData } from '../../../core/state/GlobalData.ts';
import { isNight } from '../../widgets/HallBgComp.ts';

const [DAY_TINT, NIGHT_TINT] = ['#ffffff', '#8780C2'];

/** Whether it is night in the town now. */
export const isDark = (): boolean => isNight(globalData.getNowTimeHours());

/** The tint of everything in the town that turns dark at night. */
export const daylightTint = (): string => (isDark() ? NIGHT_TINT : DAY_TINT);
