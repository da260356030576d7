import { test } from 'vitest';
import { listen_method } from './EventHelper.ts';
import { eventMananger } from './EventMananger.ts';
import { EventName } from './EventName.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

test('sendEvent accepts only existing events, with the right arguments', () => {
  eventMananger.sendEvent(EventName.on_net_connect, 1);
  // @ts-expect-error: misspelt event
  eventMananger.sendEvent('on_net_conect', 1);
  // @ts-expect-error: missing argument
  eventMananger.sendEvent(EventName.on_net_connect);
  // @ts-expect-error: wrong argument
  eventMananger.sendEvent(EventName.on_net_connect, 'connected');
  // @ts-expect-error: too many arguments
  eventMananger.sendEvent(EventName.on_sys_login, 1);
});

test('the compiler accepts only listeners that can take the arguments of the event', () => {
  eventMananger.AddListener(EventName.on_mail_selectChange, (entry) => entry.title);
  eventMananger.AddListener(EventName.on_net_connect, () => {});
  // @ts-expect-error: misspelt event
  eventMananger.AddListener('on_net_conect', () => {});
  // @ts-expect-error: wrong argument
  eventMananger.AddListener(EventName.on_net_connect, (result: string) => result);
  // @ts-expect-error: wrong argument
  eventMananger.RemoveListener(EventName.on_net_connect, (result: string) => result);
});

test('the compiler derives the other arguments of a window event from its kind', () => {
  eventMananger.AddListener(EventName.on_uibase_event, (...[kind, window, details]) => {
    if (kind === 'on_ui_create') details.hide();
    // @ts-expect-error: only `on_ui_create` contains the form
    else details.hide();
    return window;
  });
  // @ts-expect-error: the button is missing
  eventMananger.sendEvent(EventName.on_uibase_event, 'on_ui_click', 'UiHallMain');
});

test('listen_method accepts only methods that take the arguments of the event', () => {
  class Listening {
    @listen_method(EventName.on_net_connect)
    onConnect(result: number): number {
      return result;
    }

    @listen_method([EventName.on_sys_login, EventName.on_net_connect])
    onEither(): void {}

    // @ts-expect-error: misspelt event
    @listen_method('on_net_conect')
    onMisspelt(): void {}

    // @ts-expect-error: wrong argument
    @listen_method(EventName.on_net_connect)
    onText(result: string): string {
      return result;
    }

    // @ts-expect-error: `on_sys_login` has no arguments
    @listen_method([EventName.on_sys_login, EventName.on_net_connect])
    onBoth(result: number): number {
      return result;
    }
  }

  return new Listening();
});
