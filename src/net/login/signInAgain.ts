import { hub } from '../../hub.ts';

/** Over a new line: who isn't known there any more is taken in, and the reply leads him to the desk where he sits. */
export function signInAgain(): void {
  hub.netHelper.close(() => hub.loginService.TCPLogin());
}
