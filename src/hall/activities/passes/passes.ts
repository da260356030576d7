import { BountyManager } from './bounty/BountyManager.ts';
import { bountyService } from './bounty/bountyService.ts';
import { QslManager } from './season/QslManager.ts';
import { qslService } from './season/qslService.ts';

/** Creates the services and managers of the passes. */
export const createPasses = () => ({
  qslService,
  qslManager: new QslManager(),
  bountyService,
  bountyManager: new BountyManager(),
});
