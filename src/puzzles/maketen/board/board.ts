export { c10ttlGameDesk } from './c10ttlGameDesk.ts';
export { deskLayout } from './layout.ts';
export { offerKeptLevel } from './savedLevel.ts';
