import { hub } from '../../hub.ts';

/**
 * Signs in again over a new connection. This also works if the server no longer knew the player; its response returns
 * them to the desk where they sit.
 */
export function signInAgain(): void {
  hub.netHelper.close(() => hub.loginService.TCPLogin());
}
