import { createBattle } from './battleroom/battle.ts';
import { createPasses } from './hall/activities/passes/passes.ts';
import { taskService } from './hall/activities/tasks/TaskService.ts';
import { fansClubHelper } from './hall/company/anchors/clubs/fansClubHelper.ts';
import { AssistantManager } from './hall/company/assistant/service/AssistantManager.ts';
import { createHallManagers } from './hall/main/managers/managers.ts';
import { MarqueeManager } from './hall/main/marquee/MarqueeManager.ts';
import { AchieveManager } from './hall/me/achieve/AchieveManager.ts';
import { MailManager } from './hall/me/mail/MailManager.ts';
import { mailService } from './hall/me/mail/MailService.ts';
import { recordDetailsManager } from './hall/me/records/RecordDetailsManager.ts';
import { SettingService } from './hall/me/settings/SettingService.ts';
import './hall/me/settings/stylePictures.ts';
import { createPuzzleServices } from './hall/school/endgames/puzzles.ts';
import { DuihuanManager } from './hall/shop/exchange/DuihuanManager.ts';
import { MapManager } from './hall/shop/exchange/MapManager.ts';
import { createTown } from './hall/town/service/town.ts';
import { C10ttlService } from './puzzles/maketen/C10ttlService.ts';
import { c10ttlDanManager } from './puzzles/maketen/pages/dan/c10ttlDanManager.ts';
import { keptGames } from './puzzles/shared/SavedGame.ts';
import { createActivityServices } from './services/activity/activities.ts';
import { createDanServices } from './services/dan/dan.ts';
import { createFriendsServices } from './services/friends/friends.ts';
import { createMatchServices } from './services/match/matches.ts';
import { createPlayerServices } from './services/player/player.ts';
import { createRooms } from './services/rooms/rooms.ts';
import { createShopServices } from './services/shop/shop.ts';
import { MaipaiLogic } from './variants/buytiles/MaipaiLogic.ts';

/**
 * Creates the single instances that the hall and the tables share. Their order is the order in which `wake` is called
 * on them.
 */
export const createFeatures = () => ({
  ...createPlayerServices(),
  ...createRooms(),
  ...createFriendsServices(),
  ...createMatchServices(),
  ...createDanServices(),
  ...createShopServices(),
  ...createActivityServices(),
  ...createBattle(),
  ...createHallManagers(),
  ...createPasses(),
  ...createPuzzleServices(),
  assistantManager: new AssistantManager(),
  ...createTown(),
  mailService,
  mailManager: new MailManager(),
  taskService,
  recordDetailsManager,
  achieveMgr: new AchieveManager(),
  fansClubHelper,
  settingService: new SettingService(),
  marqueeManager: new MarqueeManager(),
  duihuanManager: new DuihuanManager(),
  mapManager: new MapManager(),
  GC10ttlService: new C10ttlService(),
  keptGames,
  maipaiLogic: new MaipaiLogic(),
  c10ttlDanManager: new c10ttlDanManager(),
});
