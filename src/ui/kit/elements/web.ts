import { WebView } from '../../../engine/widgets/WebView.ts';
import type { Element, NodeProps } from '../layout.ts';
import { element } from './basic.ts';

/** A web page. It is shown in a browser frame that covers the element. */
export function web(place: NodeProps): Element<'WebView' | 'UITransform'> {
  return element<'WebView'>(place, (node) => {
    node.addComponent(WebView);
  });
}
