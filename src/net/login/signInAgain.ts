import { hub } from '../../hub.ts';

/**
 * Signs in again over a new connection. This also works if the server no longer recognizes the player. Afterwards,
 * players who were at a desk return to it.
 */
export function signInAgain(): void {
  hub.netHelper.close(() => hub.loginService.TCPLogin());
}
