import { phoneError } from '../../../core/tools/phoneRules.ts';

/** Message for an invalid phone number; empty if the number is valid. */
export const phoneProblem = (tel: string): string => (phoneError(tel) ? '电话号码输入有误，请重新输入' : '');
