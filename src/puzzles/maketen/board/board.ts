export { c10ttlGameDesk } from './c10ttlGameDesk.ts';
export { offerKeptLevel } from './keptLevel.ts';
export { deskLayout } from './layout.ts';
