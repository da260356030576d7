import { ControlData } from './ControlData.ts';
import './hallScene.ts';
import { VConsole } from '../main/debug/VConsole.ts';
import { HttpToH5 } from './HttpToH5.ts';
import { MyApp } from './MyApp.ts';

/** The instances needed at the start, in the order in which their `wake` methods have to run. */
export const createStart = () => ({
  GControl: new ControlData(),
  httpToH5: new HttpToH5(),
  ...(import.meta.env?.MODE !== 'production' && { vConsole: new VConsole() }),
  myApp: new MyApp(),
});
