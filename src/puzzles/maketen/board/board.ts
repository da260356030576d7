export { c10ttlGameDesk } from './c10ttlGameDesk.ts';
export { deskLayout } from './layout.ts';
export { offerSavedLevel } from './savedLevel.ts';
