/**
 * The client isn't signed in. If its login was refused because its token is outdated, it requests a new one over HTTP
 * and signs in again.
 */
export const NOT_SIGNED_IN = 1002003;
/** The player can't afford something. Clients check for this id. */
export const TOO_POOR = 1017001;
export const NO_SUCH_PLAYER = 1017007;
export const UNKNOWN_MESSAGE = 1999001;
export const BROKEN_HANDLER = 1999002;
export const WRONG_FIELDS = 1999003;
