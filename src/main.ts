import { boot } from './boot.ts';
import { eventMananger } from './core/events/EventMananger.ts';
import { EventName, EventUIBase } from './core/events/EventName.ts';
import { developerGlobals } from './developerGlobals.ts';
import { app } from './engine/app.ts';
import { refetchClient } from './engine/assets/refetchScripts.ts';
import { clock, RealClock, setClock } from './engine/clock.ts';
import { followKeys } from './engine/dom/keyboard.ts';
import { followPointers } from './engine/dom/pointers.ts';
import { keepScreenOn } from './engine/dom/wakeLock.ts';
import { env } from './engine/env.ts';
import { protectedStore } from './engine/protectedStore.ts';
import { setSpeaker } from './engine/sound/speaker.ts';
import { WebSpeaker } from './engine/sound/WebSpeaker.ts';
import { pageStorage, setStorage } from './engine/storage.ts';
import { loadFirstFonts, loadRemainingFonts } from './engine/text/fonts.ts';
import { Screen } from './engine/view/Screen.ts';
import { hub } from './hub.ts';
import { showPageNotice } from './pageNotice.ts';

// The start in a browser. On the mini-game platform, `miniGame.ts` does the same.

/** How often the page checks whether its WebGL context is lost, in milliseconds. */
const CONTEXT_INTERVAL = 3000;
/** After how many checks in a row without a context the game restarts. Browsers usually restore it within 2 seconds. */
const MAX_LOST_CHECKS = 3;

// ---- what the game needs from the page

setClock(new RealClock());
protectedStore.open();
setStorage(pageStorage());
setSpeaker(new WebSpeaker().wake());

app.restart = () => void refetchClient().then(() => location.reload());
app.end = () => {
  window.close();
  // Browsers only close pages that a script has opened, so show a notice in case the page stays open.
  showPageNotice('游戏已退出', '您可以关闭此页面。');
};

document.addEventListener('visibilitychange', () => {
  // The mini-game platform reports this in its own way.
  if (env.miniGame) return;
  if (document.hidden) app.hidden.emit();
  else app.shown.emit();
});
addEventListener('online', () => app.online.emit());

// ---- the screen

const canvas = document.querySelector('canvas')!;
const screen = new Screen(canvas);
app.readScreen = () => screen.read();
await Promise.all([openScreen(), loadFirstFonts()]);
followPointers(canvas);
followKeys();
keepScreenOn();

// ---- the game

// The page itself shows a loading message until the first window has opened.
const stopWaitingForWindow = eventMananger.AddListener(EventName.on_uibase_event, (...[kind]) => {
  if (kind !== EventUIBase.on_ui_open) return;
  stopWaitingForWindow();
  hideLoading();
});

// The remaining fonts are for names and chat, which first appear in the hall.
const stopWaitingForLogin = eventMananger.AddListener(EventName.on_tcp_login_success, () => {
  stopWaitingForLogin();
  void loadRemainingFonts();
});

boot();
app.run();
restartWithoutContext();

// A release doesn't contain the developer tools, because they are only used in this condition.
if (import.meta.env.MODE !== 'production') startForDevelopers();
else void hub.myApp.start();

async function openScreen(): Promise<void> {
  try {
    await screen.open();
  } catch (error) {
    const help = '请更新浏览器或在其设置中开启硬件加速，也可以换用其他浏览器。';
    // Chromium blocks WebGL for two minutes if a page has lost its context twice in a short time.
    const retryHelp = '如果刚才还能正常游戏，请过两分钟再重新打开。';
    showPageNotice('浏览器无法显示游戏画面', '此浏览器没有可用的 WebGL 2。', help, retryHelp);
    throw error;
  }
}

function hideLoading(): void {
  document.querySelector('#loading')?.remove();
}

/** Restarts the game if the browser doesn't restore a lost WebGL context. Otherwise, the page would stay empty. */
function restartWithoutContext(): void {
  let lostChecks = 0;
  clock.every(CONTEXT_INTERVAL, () => {
    // In the background, browsers may restore the context only when the player returns. Without a network, a restart would
    // end on the browser's error page.
    const canRestart = !document.hidden && navigator.onLine;
    lostChecks = canRestart && screen.context.isContextLost() ? lostChecks + 1 : 0;
    if (lostChecks === MAX_LOST_CHECKS) app.restart();
  });
}

/** Starts the game or, if the page's address asks for it, only a screen for a picture (`show`) or a benchmark (`bench`). */
function startForDevelopers(): void {
  Object.assign(globalThis, developerGlobals(screen));

  const query = new URLSearchParams(location.search);
  const shotName = query.get('show');
  if (shotName !== null) {
    const shown = import('./demo/shots.ts').then(({ show }) => show(shotName)).finally(hideLoading);
    Object.assign(globalThis, { shown });
  } else if (query.has('bench')) {
    const measured = import('./demo/bench.ts').then(({ bench }) => bench(screen));
    Object.assign(globalThis, { measured });
  } else {
    void hub.myApp.start();
  }
}
