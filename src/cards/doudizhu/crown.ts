import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { mjTools } from '../../table/mjTools.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { CardClient } from '../client/CardClient.ts';

const [LARGE_SIZE, HEAD_SIZE] = [170, 60];

/**
 * Animates the landlord's hat, which flies from the middle of the table to the landlord. The players' roles are only
 * shown after that.
 */
export function animateLandlordHat(client: CardClient, site: Seat): void {
  const playerPanels = hub.uiManager.get_loaded_ui('UiGameUser');
  if (!playerPanels?.node.active) return;

  const [x, y] = playerPanels.headPositionOf(mjTools.site_2_index(site));

  const { data } = client;
  data.isCrowning = true;
  client.align();

  const hatProps = { at: [0, 60], size: [LARGE_SIZE, LARGE_SIZE], scale: 0.3 } as const;
  const hat = buildNode(image('art://cards/role-landlord', hatProps), 'hat', playerPanels.node);

  const finishFlight = () => {
    hat.destroy();
    data.isCrowning = false;
    client.align();
    showFlash(playerPanels.node, [x, y]);
  };

  tween(hat)
    .to(0.2, { scale: 1 }, { ease: 'backOut' })
    .delay(0.25)
    .to(0.35, { x, y, scale: HEAD_SIZE / LARGE_SIZE }, { ease: 'cubicIn' })
    .call(finishFlight)
    .start();
}

/** Shows a flash of light that grows and fades out. */
function showFlash(parent: Node, at: readonly [x: number, y: number]): void {
  const flash = buildNode(image('art://light-glow', { at, size: [260, 260], scale: 0.4 }), 'flash', parent);
  tween(flash)
    .to(0.35, { scale: 1.2, opacity: 0 }, { ease: 'cubicOut' })
    .call(() => flash.destroy())
    .start();
}
