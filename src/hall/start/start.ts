import { ControlData } from './ControlData.ts';
import './hallScene.ts';
import { VConsole } from '../main/debug/VConsole.ts';
import { HttpToH5 } from './HttpToH5.ts';
import { MyApp } from './MyApp.ts';

/** The single instances of the start, in the order in which those that listen are to be woken. */
export const createStart = () => ({
  GControl: new ControlData(),
  httpToH5: new HttpToH5(),
  vConsole: new VConsole(),
  myApp: new MyApp(),
});
