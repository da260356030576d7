import { boot } from './boot.ts';
import { app } from './engine/app.ts';
import { RealClock, useClock } from './engine/clock.ts';
import { env } from './engine/env.ts';
import { BrowserStore, useStorage } from './engine/storage.ts';
import { useFonts, useMoreFonts } from './engine/text/fonts.ts';
import { Screen } from './engine/view/Screen.ts';
import { hub } from './hub.ts';

useClock(new RealClock());
useStorage(new BrowserStore(localStorage));
app.restart = () => location.reload();
app.end = () => window.close();

useFonts();
const screen = new Screen(document.querySelector('canvas')!);
await screen.open();
if (env.testBuild) Object.assign(globalThis, { hub });
boot();
app.run();
screen.flat.refresh;
void useMoreFonts();
