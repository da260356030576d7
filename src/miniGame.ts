import './engine/listFunctions.ts';
import { boot } from './boot.ts';
import { developerGlobals } from './developerGlobals.ts';
import { app } from './engine/app.ts';
import { clock, RealClock, setClock } from './engine/clock.ts';
import { env } from './engine/env.ts';
import { log } from './engine/log.ts';
import { screenCanvas } from './engine/miniGame/browserGlobals.ts';
import { useHostFiles } from './engine/miniGame/files.ts';
import { loadFirstFonts } from './engine/miniGame/fonts.ts';
import { host } from './engine/miniGame/host.ts';
import { saveMemory } from './engine/miniGame/memory.ts';
import { downloadPackages } from './engine/miniGame/packages.ts';
import { followPointers } from './engine/miniGame/pointers.ts';
import { replaceMissingStencil } from './engine/miniGame/stencil.ts';
import { hostStorage } from './engine/miniGame/storage.ts';
import { setSpeaker } from './engine/sound/speaker.ts';
import { WebSpeaker } from './engine/sound/WebSpeaker.ts';
import { setStorage } from './engine/storage.ts';
import { Screen } from './engine/view/Screen.ts';
import { hub } from './hub.ts';

// The start on the mini-game platform. In a browser, `main.ts` does the same.

const { platform } = host.getDeviceInfo();
if (platform === 'ios' || platform === 'android' || platform === 'windows' || platform === 'mac') env.os = platform;

setClock(new RealClock());
setStorage(hostStorage);
const speaker = setSpeaker(new WebSpeaker().wake());
useHostFiles();
app.restart = () => hub.miniGame.restart();
app.end = () => host.exitMiniProgram({});
host.onAudioInterruptionEnd(() => speaker.resume());
host.onNetworkStatusChange(({ isConnected }) => {
  if (isConnected) app.online.emit();
});

declare const GameGlobal: object;

/** How often the game checks whether the phone has taken away its WebGL context, in milliseconds. */
const CONTEXT_INTERVAL = 3000;

const screen = new Screen(screenCanvas);
app.readScreen = () => screen.read();
if (import.meta.env.MODE !== 'production') Object.assign(GameGlobal, developerGlobals(screen));
loadFirstFonts();
screen.open().then(start, (error) => {
  log.error('screen', error);
  const content = '此设备没有可用的 WebGL 2，请更新微信和系统后重试。';
  host.showModal({ title: '无法显示游戏画面', content, showCancel: false, success: app.end });
});

function start(): void {
  replaceMissingStencil(screen.renderer);
  saveMemory(screen, speaker);
  // The platform's canvas doesn't report when its context is lost, and never gets it back.
  clock.every(CONTEXT_INTERVAL, () => {
    if (screen.context.isContextLost()) app.restart();
  });
  followPointers();
  boot();
  downloadPackages();

  const { show } = host.getLaunchOptionsSync().query;
  if (import.meta.env.MODE !== 'production' && show) {
    // Show only what was requested for a screenshot, without the usual start.
    app.run();
    Object.assign(GameGlobal, { shown: import('./demo/shots.ts').then((shots) => shots.show(show)) });
    return;
  }

  // Nothing is drawn before the first scene, so that the picture from the first lines of the game stays until then.
  const stopListening = app.sceneChanged.on(() => {
    stopListening();
    app.run();
  });
  void hub.myApp.start();
}
