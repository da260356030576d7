import { TownBaseManager } from './TownBaseManager.ts';
import '../banner.ts';
import '../look.ts';
import { townService } from './townService.ts';

/** Creates the town's objects that other code reaches through `hub`. */
export const createTown = () => ({
  townService,
  townBaseManager: new TownBaseManager(),
});
