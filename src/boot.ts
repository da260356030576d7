import { onOffManager } from './core/config/OnOffManager.ts';
import { timeTick } from './core/timers/TimeTick.ts';
import { trackLoad } from './engine/clock.ts';
import { createStart } from './hall/start/start.ts';
import { hub } from './hub.ts';
import { createBridges } from './net/bridges.ts';
import { createNetwork } from './net/network.ts';
import { addAudio, createUiServices } from './ui/uiServices.ts';

/** Registers the forms of every feature, and where their code is loaded from. */
import.meta.glob('./{ui,services,hall,table,battleroom,variants,cards,chess,puzzles}/**/forms.ts', { eager: true });

/** Creates everything that is needed up to the login screen. */
export function boot(): void {
  timeTick.wake();
  onOffManager.wake();
  registerInstances(createUiServices(), createNetwork(), createBridges(), createStart());

  // The features load only once, even if several callers need them. After a failed download, the next call tries again.
  let featuresLoading: Promise<void> | null = null;
  hub.addFeatures = () => {
    featuresLoading ??= trackLoad(import('./features.ts')).then(
      ({ createFeatures }) => registerInstances(createFeatures()),
      (error) => {
        featuresLoading = null;
        throw error;
      },
    );

    return featuresLoading;
  };

  addAudio();
}

/** Stores the instances in `hub`, then wakes those that listen for events or run timers, in the given order. */
function registerInstances(...groups: object[]): void {
  const instances: Record<string, { wake?(): void }> = Object.assign({}, ...groups);
  // Store all of them first, because `wake` may already use other instances.
  Object.assign(hub, instances);
  for (const instance of Object.values(instances)) instance.wake?.();
}
