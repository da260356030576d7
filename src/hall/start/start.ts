import { ControlData } from './ControlData.ts';
import './hallScene.ts';
import { VConsole } from '../debug/VConsole.ts';
import { MailManager } from '../mail/MailManager.ts';
import { mailService } from '../mail/MailService.ts';
import { MarqueeManager } from '../marquee/MarqueeManager.ts';
import { recordDetailsManager } from '../records/RecordDetailsManager.ts';
import { SettingService } from '../settings/SettingService.ts';
import { taskService } from '../tasks/TaskService.ts';
import { HttpToH5 } from './HttpToH5.ts';
import { MyApp } from './MyApp.ts';

/** The single instances of the start, in the order in which those that listen are to be woken. */
export const createStart = () => ({
  GControl: new ControlData(),
  httpToH5: new HttpToH5(),
  mailService,
  mailManager: new MailManager(),
  taskService,
  recordDetailsManager,
  vConsole: new VConsole(),
  settingService: new SettingService(),
  marqueeManager: new MarqueeManager(),
  myApp: new MyApp(),
});
