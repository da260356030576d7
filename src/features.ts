import { createBattle } from './battleroom/battle.ts';
import { AchieveManager } from './hall/achieve/AchieveManager.ts';
import { fansClubHelper } from './hall/anchors/clubs/fansClubHelper.ts';
import { AssistantManager } from './hall/assistant/service/AssistantManager.ts';
import { DuihuanManager } from './hall/exchange/DuihuanManager.ts';
import { MapManager } from './hall/exchange/MapManager.ts';
import { createPuzzles } from './hall/guide/puzzles/puzzles.ts';
import { MailManager } from './hall/mail/MailManager.ts';
import { mailService } from './hall/mail/MailService.ts';
import { createHallManagers } from './hall/managers/managers.ts';
import { MarqueeManager } from './hall/marquee/MarqueeManager.ts';
import { createPasses } from './hall/passes/passes.ts';
import { recordDetailsManager } from './hall/records/RecordDetailsManager.ts';
import { SettingService } from './hall/settings/SettingService.ts';
import { taskService } from './hall/tasks/TaskService.ts';
import { createTown } from './hall/town/service/town.ts';
import { C10ttlService } from './puzzles/maketen/C10ttlService.ts';
import { c10ttlDanManager } from './puzzles/maketen/pages/dan/c10ttlDanManager.ts';
import { createActivities } from './services/activity/activities.ts';
import { createDan } from './services/dan/dan.ts';
import { createFriends } from './services/friends/friends.ts';
import { createMatches } from './services/match/matches.ts';
import { createPlayer } from './services/player/player.ts';
import { createRooms } from './services/rooms/rooms.ts';
import { createShop } from './services/shop/shop.ts';
import { MaipaiLogic } from './variants/buytiles/MaipaiLogic.ts';

/** The single instances on which the hall and the tables stand, in the order in which those that listen are to be woken. */
export const createFeatures = () => ({
  ...createPlayer(),
  ...createRooms(),
  ...createFriends(),
  ...createMatches(),
  ...createDan(),
  ...createShop(),
  ...createActivities(),
  ...createBattle(),
  ...createHallManagers(),
  ...createPasses(),
  ...createPuzzles(),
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
  maipaiLogic: new MaipaiLogic(),
  c10ttlDanManager: new c10ttlDanManager(),
});
