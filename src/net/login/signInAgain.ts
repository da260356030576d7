import { hub } from '../../hub.ts';

/** Over a new line, for a server that doesn't know the player any more. */
export function signInAgain(): void {
  hub.netHelper.close(() => hub.loginService.TCPLogin());
}
