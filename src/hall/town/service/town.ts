import { TownBaseManager } from './TownBaseManager.ts';
import '../banner.ts';
import '../look.ts';
import { townService } from './townService.ts';

/** Creates the town's single instances. */
export const createTown = () => ({
  townService,
  townBaseManager: new TownBaseManager(),
});
