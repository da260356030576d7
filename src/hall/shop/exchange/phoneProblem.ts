import { phoneFault } from '../../../core/tools/phoneRules.ts';

/** What the player is told of a number to which nothing can be sent; empty for a good one. */
export const phoneProblem = (tel: string): string => (phoneFault(tel) ? '电话号码输入有误，请重新输入' : '');
