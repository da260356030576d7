/** Names of the nodes behind the windows of the hall. At a table, they don't exist. */
export const HallNode = {
  /** Behind the login screen. */
  BACKDROP: 'background',
  GROUND: 'bgground',
  COVER: 'hallbg',
  HEALTH_NOTICE: 'jkgg',
} as const;
