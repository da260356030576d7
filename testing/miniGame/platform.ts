// Stands in for the mini-game platform in a browser. Offers only what the platform's documentation lists, and is as
// strict: no drawings in SVG, no files of packages that haven't been loaded, no events of canvases.
(() => {
  // The `import()` inside a type leaves this file a plain script. An import statement at the top
  // would turn it into a module.
  type Platform = import('../../src/engine/miniGame/host.ts').Platform;
  /** The platform's functions. Their results may leave out what the game doesn't use. */
  type StandIn = {
    /**
     * The test includes `undefined`, because an optional function of the platform has a type such
     * as `F | undefined` and wouldn't match otherwise. Arguments are still checked in full; only
     * results may be incomplete. Members that aren't functions keep their type.
     */
    [Name in keyof Platform]?: Platform[Name] extends ((...options: infer Options) => infer Result) | undefined
      ? (...options: Options) => Partial<Result> | undefined
      : Platform[Name];
  };
  interface Callbacks<Result> {
    success?(result: Result): void;
    fail?(error: WechatMinigame.GeneralCallbackResult): void;
    complete?(result: unknown): void;
  }

  const FILES = '/package/';
  /** `sizes` are those of the packages, in bytes. The main package is called "main". */
  const config: { subpackages: { name: string; root: string }[]; sizes: Record<string, number> } = JSON.parse(
    document.querySelector('#config')!.textContent,
  );
  // The page's address chooses the player and the phone: with `?player=anna&os=ios`, `login`
  // answers with the code "anna" and the device counts as an iPhone. Any other value of `os` means
  // Android.
  const query = Object.fromEntries(new URLSearchParams(location.search));
  const os: 'ios' | 'android' = query.os === 'ios' ? 'ios' : 'android';
  const loadedPackages = new Set<string>();
  const log = (...parts: unknown[]) => console.debug('[platform]', ...parts);

  /** Hides properties that the platform's objects don't have. */
  const hide = <Target extends object>(target: Target, names: string): Target => {
    // An own property with the value undefined covers the one inherited from the prototype, so
    // feature tests by value fail as on a phone. `name in target` remains true. Being writable, it
    // lets assignments pass without an error and without an effect.
    for (const name of names.split(' '))
      Object.defineProperty(target, name, { value: undefined, writable: true, configurable: true });
    return target;
  };

  // Returns undefined for files of the main package, which are always readable. Roots are joined
  // directly to `game.js` below, so they have to end with a slash.
  const packageOf = (path: string) => config.subpackages.find(({ root }) => path.startsWith(root))?.name;
  /** The picture that the player chooses from the album. */
  const CHOSEN_PICTURE = 'wxfile://tmp_picture.png';
  // Translates a path as the game writes it into an address for the browser, or throws if the
  // platform couldn't read it. Everything that loads pictures, fonts or files by path goes through
  // here, except `run`.
  const urlOf = (path: string) => {
    if (path === CHOSEN_PICTURE) return `${FILES}hall/art/face-02.png`;
    // Has to come before the next check, which refuses all data URLs that are left. For example,
    // `data:image/png` returns here, while `data:image/svg+xml` goes on and throws. Web addresses
    // pass whatever their extension is.
    if (/^https?:|^data:image\/(?!svg)/.test(path)) return path;
    // Paths are relative to the package, so a leading slash is an error, too. The message is cut
    // to 80 characters, because a data URL can be very long.
    if (/^\/|\.svg|\.woff|\.webp|^data:/.test(path)) throw new Error(`the platform can't read ${path.slice(0, 80)}`);
    const name = packageOf(path);
    if (name && !loadedPackages.has(name)) throw new Error(`${path} is in a package that isn't loaded`);
    return FILES + path;
  };

  /** Calls the callbacks of an asynchronous function. */
  const answer = <Result>(
    options: Callbacks<Result> | undefined,
    work: () => Partial<Result> | Promise<Partial<Result>>,
  ): undefined =>
    void Promise.resolve()
      .then(work)
      .then(
        (result) => options?.success?.(result as Result),
        (error: Error) => {
          // Errors that `work` throws at once also end up here, because it runs inside `then`.
          // That is why the functions below simply throw, with messages worded for `errMsg`. An
          // error in the game's own `success` isn't passed to `fail`, but `complete` still
          // follows.
          log('failed', error.message);
          options?.fail?.({ errMsg: error.message });
        },
      )
      .finally(() => options?.complete?.({}));

  /** What the game listens for. The platform's functions are named like these with "on" and "off" before them. */
  const listeners = {
    TouchStart: new Set<WechatMinigame.OnTouchStartCallback>(),
    TouchMove: new Set<WechatMinigame.OnTouchMoveCallback>(),
    TouchEnd: new Set<WechatMinigame.OnTouchEndCallback>(),
    TouchCancel: new Set<WechatMinigame.OnTouchCancelCallback>(),
    KeyboardInput: new Set<WechatMinigame.OnKeyboardInputCallback>(),
    KeyboardConfirm: new Set<WechatMinigame.OnKeyboardConfirmCallback>(),
    KeyboardComplete: new Set<WechatMinigame.OnKeyboardCompleteCallback>(),
    WindowResize: new Set<WechatMinigame.OnWindowResizeCallback>(),
    DeviceOrientationChange: new Set<WechatMinigame.OnDeviceOrientationChangeCallback>(),
    MemoryWarning: new Set<WechatMinigame.OnMemoryWarningCallback>(),
    AudioInterruptionEnd: new Set<WechatMinigame.OnAudioInterruptionEndCallback>(),
    NetworkStatusChange: new Set<WechatMinigame.OnNetworkStatusChangeCallback>(),
    Show: new Set<WechatMinigame.OnShowCallback>(),
    Hide: new Set<WechatMinigame.OnHideCallback>(),
  };
  // Goes through a copy, so listeners may add or remove others meanwhile. One that is added during
  // an event first hears the next event; one that is removed still hears this one.
  const emit = <Event>(receivers: Set<(event: Event) => void>, event: NoInfer<Event>) => {
    for (const receive of [...receivers]) receive(event);
  };

  // ---- connection

  /** Tests can slow the connection down, or interrupt it. A script of theirs can set the speed before the start. */
  const connection = {
    kilobytesPerSecond: Number.POSITIVE_INFINITY,
    isOnline: true,
    ...(globalThis as { connection?: { kilobytesPerSecond?: number } }).connection,
    // Going offline closes the open sockets and makes running downloads fail at their next step.
    // Going online again only reports the change: the game has to reconnect by itself.
    setOnline(isOnline: boolean) {
      connection.isOnline = isOnline;
      // The set doesn't change during this loop, because a socket is only removed when its `close`
      // event arrives later.
      if (!isOnline) for (const socket of sockets) socket.close();
      emit(listeners.NetworkStatusChange, { isConnected: isOnline, networkType: isOnline ? 'wifi' : 'none' });
    },
  };
  Object.assign(globalThis, { connection });

  /** Time between two reports of a download's progress, in milliseconds. */
  const PROGRESS_INTERVAL = 50;
  // The number of downloads in progress, by which each of them divides the speed.
  let downloadCount = 0;
  /** Takes as long as a download of this many bytes. All downloads share the speed of the connection. */
  const download = async (
    size: number,
    onProgress: WechatMinigame.LoadSubpackageTaskOnProgressUpdateCallback = () => {},
  ) => {
    downloadCount++;
    try {
      let time = performance.now();
      for (let received = 0; received < size; ) {
        // Checked before the speed, so that downloads also fail offline if the speed is unlimited,
        // which is the default. A size of 0 never gets here and succeeds at once.
        if (!connection.isOnline) throw new Error('download:fail no network');
        if (connection.kilobytesPerSecond === Number.POSITIVE_INFINITY) break;

        await new Promise((done) => setTimeout(done, PROGRESS_INTERVAL));
        const now = performance.now();
        // Kilobytes per second times milliseconds are bytes. At 100 KB/s, a single download gets
        // 50 × 100 = 5000 bytes in 50 ms, and two get 2500 each. The time is measured rather than
        // assumed, because timers can be late. With 6000 bytes, the progress is 83 after the first
        // step and 100 after the second.
        received = Math.min(size, received + ((now - time) * connection.kilobytesPerSecond) / downloadCount);
        time = now;
        const progress = Math.floor((100 * received) / size);
        onProgress({ progress, totalBytesWritten: received, totalBytesExpectedToWrite: size });
      }
    } finally {
      // Also runs after a failure. Otherwise the lost download would slow down all later ones.
      downloadCount--;
    }
  };

  // ---- drawing

  const CANVAS_EXTRAS =
    'addEventListener removeEventListener dispatchEvent style clientWidth clientHeight offsetWidth offsetHeight getBoundingClientRect toBlob parentNode parentElement ownerDocument setPointerCapture remove';
  // The platform promises only the first version of 2D contexts.
  const CONTEXT_EXTRAS =
    'ellipse roundRect getTransform resetTransform reset filter letterSpacing createConicGradient isPointInPath';
  // Changes the prototype, so it applies to every 2D context of the page, including those of the
  // friends' script.
  hide(CanvasRenderingContext2D.prototype, CONTEXT_EXTRAS);
  // Throws for colors with two digits of opacity, such as `#ff000080`. `#ff0000` and `rgba(…)`
  // pass, and so do gradients and patterns, whose text doesn't look like a color.
  const refuseOpacity = (color: unknown) => {
    if (/^#[\da-f]{8}$/i.test(`${color}`)) throw new Error(`the platform can't read the color ${color}`);
  };
  for (const name of ['fillStyle', 'strokeStyle', 'shadowColor']) {
    const { get, set } = Object.getOwnPropertyDescriptor(CanvasRenderingContext2D.prototype, name)!;
    // Has to be a `function`, because the original setter needs the context as `this`. The getter
    // stays as it is.
    const setChecked = function (this: CanvasRenderingContext2D, color: unknown) {
      refuseOpacity(color);
      set!.call(this, color);
    };
    Object.defineProperty(CanvasRenderingContext2D.prototype, name, { get, set: setChecked });
  }
  const { addColorStop } = CanvasGradient.prototype;
  CanvasGradient.prototype.addColorStop = function (position, color) {
    refuseOpacity(color);
    addColorStop.call(this, position, color);
  };

  // Some phones return null for these, and hidden canvases may only have 2D contexts.
  WebGL2RenderingContext.prototype.getContextAttributes = () => null;
  WebGL2RenderingContext.prototype.getShaderPrecisionFormat = () => null;
  const { getContext } = HTMLCanvasElement.prototype;
  // The original method is kept above and applied to the same canvas. A request for WebGL on any
  // canvas but the screen returns null, like a browser without WebGL.
  HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, kind: string, options?: object): any {
    return kind === '2d' || this === screen ? Reflect.apply(getContext, this, [kind, options]) : null;
  };

  // The first canvas that the game creates. It covers `window.screen` within this script.
  let screen: HTMLCanvasElement | null = null;
  const createCanvas = () => {
    const canvas = document.createElement('canvas');
    // Only the first canvas is put on the page and receives touches. Each later one stays outside
    // the document and serves for drawing in memory.
    if (!screen) {
      screen = canvas;
      canvas.width = innerWidth;
      canvas.height = innerHeight;
      canvas.style.cssText = 'position:fixed;inset:0;width:100%;height:100%;touch-action:none';
      document.body.append(canvas);
      followPointers(canvas);
    }
    // Has to come last: the steps above still need `style`, and `followPointers` needs
    // `addEventListener`. Both are undefined on this canvas from here on.
    return hide(canvas, CANVAS_EXTRAS);
  };

  const createImage = () => {
    const image = new Image();
    // Set before any `src`, because it only applies to loads that start later. Without it,
    // pictures from other servers couldn't be used as WebGL textures.
    image.crossOrigin = 'anonymous';
    // Covers the browser's own `src` on this one image. Setting the attribute starts the load as
    // usual, but with the address from `urlOf`. Reading `src` returns that address, not the path
    // that the game has set, and null before the first load.
    Object.defineProperty(image, 'src', {
      get: () => image.getAttribute('src'),
      set(path: string) {
        try {
          image.setAttribute('src', urlOf(path));
        } catch (error) {
          log(error);
          // Reported later, so that the game can still assign `onerror` after `src`, as it can
          // with a real failure.
          setTimeout(() => image.onerror?.(String(error)));
        }
      },
    });
    return hide(image, 'decode naturalWidth naturalHeight addEventListener style');
  };

  // Reads the family from the `name` table of a font, which begins at `start`. Its header of 6
  // bytes holds the number of rows and the place of the texts, counted from the start of the
  // table. Rows of 12 bytes follow, each with the length and the offset of one text.
  const textOfTable = (bytes: Uint8Array, start: number) => {
    const data = new DataView(bytes.buffer, bytes.byteOffset);
    const texts = start + data.getUint16(start + 4);
    for (let i = 0; i < data.getUint16(start + 2); i++) {
      const row = start + 6 + 12 * i;
      const [platform, id] = [data.getUint16(row), data.getUint16(row + 6)];
      const [length, offset] = [data.getUint16(row + 8), data.getUint16(row + 10)];
      const content = bytes.slice(texts + offset, texts + offset + length);
      // Takes the first row with a family name (1) for Windows (3), whose texts are UTF-16 with
      // the high byte first. Rows for other platforms can be encoded differently and are skipped.
      // A font without such a row yields null, so `loadFont` refuses it.
      if (id === 1 && platform === 3) return new TextDecoder('utf-16be').decode(content);
    }
    return null;
  };

  const fontFamilies = new Set<string>();
  /** Reads the file at once, as on the platform. */
  const loadFont = (path: string) => {
    const request = new XMLHttpRequest();
    // The third argument makes the request synchronous: the function has to return the family
    // itself, not a promise. `urlOf` can throw here, for example for a `.woff` file.
    request.open('GET', urlOf(path), false);
    // Pages can't ask for an ArrayBuffer in a synchronous request, so the file arrives as text.
    // This encoding keeps every byte distinguishable: 0x80 becomes the character U+F780, for
    // example, and `& 255` below turns it back into 0x80.
    request.overrideMimeType('text/plain; charset=x-user-defined');
    request.send();
    if (request.status !== 200) return null;

    const bytes = Uint8Array.from(request.responseText, (character) => character.charCodeAt(0) & 255);
    const data = new DataView(bytes.buffer);
    // The list of the font's tables starts after a header of 12 bytes and has 16 bytes per table:
    // the name first, and the table's place in the file 8 bytes later.
    for (let i = 0; i < data.getUint16(4); i++) {
      const row = 12 + 16 * i;
      if (String.fromCharCode(...bytes.slice(row, row + 4)) !== 'name') continue;
      const family = textOfTable(bytes, data.getUint32(row + 8));
      // A device only loads one font of each name.
      if (!family || fontFamilies.has(family)) return null;
      fontFamilies.add(family);
      document.fonts.add(new FontFace(family, bytes.buffer));
      return family;
    }
    return null;
  };

  // ---- sound

  const createWebAudioContext = () => {
    // The original functions are bound before they are replaced. Otherwise the replacements would
    // call themselves.
    const context = new AudioContext();
    const decode = context.decodeAudioData.bind(context);
    const createGain = context.createGain.bind(context);
    // Unlike that of a browser, this function returns no promise.
    Object.assign(context, {
      decodeAudioData: (bytes: ArrayBuffer, done: DecodeSuccessCallback, failed: DecodeErrorCallback) =>
        void decode(bytes).then(done, failed),
    });
    context.createGain = () => {
      const node = createGain();
      // The game has to change the volume without these functions, for example by setting `value`.
      // The node returns the same `gain` object each time, so they stay hidden.
      hide(node.gain, 'setTargetAtTime cancelScheduledValues linearRampToValueAtTime setValueAtTime');
      return hide(node, 'context');
    };
    const createBufferSource = context.createBufferSource.bind(context);
    context.createBufferSource = () => hide(createBufferSource(), 'context');
    return context;
  };

  // ---- input

  /** True while a touch is reported. Some functions can only be called then. */
  let isTouched = false;
  function followPointers(canvas: HTMLCanvasElement) {
    const forward = (
      type: 'pointerdown' | 'pointermove' | 'pointerup' | 'pointercancel',
      receivers: Set<WechatMinigame.OnTouchStartCallback>,
    ) =>
      canvas.addEventListener(type, (event) => {
        // A mouse also moves without a pressed button, which a finger can't do.
        if (type === 'pointermove' && !event.buttons) return;
        const { pointerId: identifier, clientX, clientY, pageX, pageY, timeStamp } = event;
        const touch = { identifier, clientX, clientY, pageX, pageY, force: 1 };
        const isOver = type === 'pointerup' || type === 'pointercancel';
        // Only true while the listeners run. What they do later, in a timer or after an `await`,
        // doesn't count as part of the touch.
        isTouched = true;
        // `touches` is empty once the finger is lifted, so the point where that happened is only
        // in `changedTouches`. Each event describes a single finger.
        emit(receivers, { touches: isOver ? [] : [touch], changedTouches: [touch], timeStamp });
        isTouched = false;
      });
    forward('pointerdown', listeners.TouchStart);
    forward('pointermove', listeners.TouchMove);
    forward('pointerup', listeners.TouchEnd);
    forward('pointercancel', listeners.TouchCancel);
  }

  /** The platform shows its own text field above the keyboard. */
  let field: HTMLInputElement | HTMLTextAreaElement | null = null;
  const hideKeyboard = () => {
    // Kept in a variable of its own, because `showKeyboard` sets `field` to the next text field
    // before the timer reports this one's last text. Does nothing if no field is shown.
    const shown = field;
    field = null;
    shown?.remove();
    if (shown) setTimeout(() => emit(listeners.KeyboardComplete, { value: shown.value }));
  };
  const showKeyboard = ({ defaultValue, maxLength, multiple, success }: WechatMinigame.ShowKeyboardOption) => {
    // Closes a field that is still open. Its `KeyboardComplete` reaches the game before the
    // `success` of the new one, because its timer is set first.
    hideKeyboard();
    const input = document.createElement(multiple ? 'textarea' : 'input');
    field = input;
    Object.assign(input, { id: 'keyboard', value: defaultValue, maxLength });
    input.style.cssText = 'position:fixed;left:0;right:0;bottom:0;padding:12px;font:20px sans-serif;border:0';
    input.addEventListener('input', () => emit(listeners.KeyboardInput, { value: input.value }));
    input.onkeydown = ({ key }) => {
      // In a field with several lines, Enter starts a new line. Otherwise it confirms the text and
      // closes the field, so the game hears `KeyboardConfirm` first and then `KeyboardComplete`.
      if (key !== 'Enter' || multiple) return;
      emit(listeners.KeyboardConfirm, { value: input.value });
      hideKeyboard();
    };
    document.body.append(input);
    input.focus();
    setTimeout(() => success?.({ errMsg: 'showKeyboard:ok' }));
  };

  // ---- files and network

  const readFile = async ({ filePath, encoding }: WechatMinigame.ReadFileOption) => {
    // Files of the package are read without `download`, so the speed of the connection doesn't
    // matter to them, and they can be read offline. A package that isn't loaded makes `urlOf`
    // throw.
    const response = await fetch(urlOf(filePath));
    if (!response.ok) throw new Error(`readFile:fail no such file ${filePath}`);
    if (encoding !== 'base64') return { data: encoding ? await response.text() : await response.arrayBuffer() };
    const bytes = new Uint8Array(await response.arrayBuffer());
    // `btoa` takes a string with one character per byte, so the bytes are converted first.
    return { data: btoa(String.fromCharCode(...bytes)) };
  };

  const request = async ({
    url,
    method = 'GET',
    data,
    header,
    responseType = 'text',
    dataType = 'json',
  }: WechatMinigame.RequestOption) => {
    if (!/^https?:/.test(url)) throw new Error(`request:fail invalid url ${url}`);
    const headers = { 'Content-Type': 'application/json', ...header };
    // Without `data`, this is undefined and the request has no body. Strings are sent as they are.
    const body = typeof data === 'string' ? data : JSON.stringify(data);
    const response = await fetch(url, { method, headers, body });
    const { status: statusCode } = response;
    // The size is only known once the response is there, so the wait for a slow connection comes
    // afterwards. It reads a clone, because a body can be read only once and is needed again
    // below. Responses such as 404 still count as a success; the game has to check `statusCode`.
    await download((await response.clone().arrayBuffer()).byteLength);
    if (responseType === 'arraybuffer') return { statusCode, data: await response.arrayBuffer() };

    const text = await response.text();
    if (dataType !== 'json') return { statusCode, data: text };
    try {
      return { statusCode, data: JSON.parse(text) };
    } catch {
      // Text that isn't valid JSON is returned as a string and is no error.
      return { statusCode, data: text };
    }
  };

  const uploadFile = async ({ url, filePath, name, formData }: WechatMinigame.UploadFileOption) => {
    const form = new FormData();
    for (const [field, value] of Object.entries(formData ?? {})) form.append(field, String(value));
    form.append(name, await (await fetch(urlOf(filePath))).blob());
    // No content type is set, because the browser has to add the boundary between the parts of the
    // form to it.
    const response = await fetch(url, { method: 'POST', body: form });
    return { statusCode: response.status, data: await response.text() };
  };

  const sockets = new Set<WebSocket>();
  /** How long the platform took to connect. The game doesn't read these times. */
  const profile = {
    connectEnd: 0,
    connectStart: 0,
    cost: 0,
    domainLookUpEnd: 0,
    domainLookUpStart: 0,
    fetchStart: 0,
    handshakeCost: 0,
    rtt: 0,
  };
  const connectSocket: StandIn['connectSocket'] = ({ url }) => {
    const socket = new WebSocket(url);
    sockets.add(socket);
    socket.addEventListener('close', () => sockets.delete(socket));
    // The `close` event comes later, so the listeners that the game adds after this function
    // returns still hear it.
    if (!connection.isOnline) socket.close();
    // Otherwise a browser would deliver binary messages as a `Blob`.
    socket.binaryType = 'arraybuffer';
    return {
      onOpen: (listener) => socket.addEventListener('open', () => listener({ header: {}, profile })),
      onClose: (listener) => socket.addEventListener('close', ({ code, reason }) => listener({ code, reason })),
      onError: (listener) => socket.addEventListener('error', () => listener({ errMsg: 'the connection failed' })),
      onMessage: (listener) => socket.addEventListener('message', ({ data }) => listener({ data })),
      send: ({ data }) => socket.send(data),
      close: () => socket.close(),
    };
  };

  // Loads a script and resolves once it has run to its end. Goes around `urlOf`, which would
  // refuse the script of a package that is only just being loaded.
  const run = (file: string) =>
    new Promise((done, fail) => {
      const script = document.createElement('script');
      Object.assign(script, { src: FILES + file, onload: done, onerror: () => fail(new Error(`no ${file}`)) });
      document.head.append(script);
    });

  const loadSubpackage = async (
    { name }: WechatMinigame.LoadSubpackageOption,
    onProgress: WechatMinigame.LoadSubpackageTaskOnProgressUpdateCallback,
  ) => {
    const found = config.subpackages.find((row) => row.name === name);
    if (!found) throw new Error(`loadSubpackage:fail no package ${name}`);
    await download(config.sizes[name]!, onProgress);
    await run(`${found.root}game.js`);
    // Comes after the script has run. Until then, `urlOf` refuses the files of this package, even
    // to its own script.
    loadedPackages.add(name);
    log('package', name);
  };

  const safeArea = () => ({
    left: 0,
    right: innerWidth,
    top: 0,
    bottom: innerHeight,
    width: innerWidth,
    height: innerHeight,
  });

  // ---- friends, whom a script of its own draws

  const sharedCanvas = document.createElement('canvas');
  const friends = ['小雨', '阿强', 'Panda', '老王', '月牙儿', '清风', '石头'].map((nickname, index) => {
    // From `face-02.png` for the first friend to `face-08.png` for the seventh. These are paths
    // within the package, which `createImage` resolves.
    const avatarUrl = `hall/art/face-0${index + 2}.png`;
    return { nickname, openid: `friend-${index}`, avatarUrl, KVDataList: [{ key: 'qe_bf', value: 'v' }] };
  });
  // Receives what the game posts to the friends' script. Messages that are posted before that
  // script has added a listener are lost.
  const sendToFriends = new Set<(message: unknown) => void>();
  const friendsApi: StandIn = {
    // The same canvas that the game gets from `getOpenDataContext`: the friends' script draws on
    // it, and the game shows it. It isn't made with `createCanvas`, which could turn it into the
    // screen.
    getSharedCanvas: () => sharedCanvas,
    onMessage: (listener) => void sendToFriends.add(listener),
    createImage,
    getFriendCloudStorage: (options) => answer(options, () => ({ data: friends })),
    shareMessageToFriend: ({ openId, title }) => log('invited', openId, title),
    // Shares the sets with the game, so a touch on the screen reaches both scripts.
    onTouchStart: (listener) => void listeners.TouchStart.add(listener),
    onTouchMove: (listener) => void listeners.TouchMove.add(listener),
    onTouchEnd: (listener) => void listeners.TouchEnd.add(listener),
  };
  const getOpenDataContext: StandIn['getOpenDataContext'] = () => ({
    canvas: sharedCanvas,
    postMessage: (message) => {
      // Each listener gets a copy, so the two scripts can't share objects. Content that can't be
      // cloned, such as a function, throws.
      for (const listener of sendToFriends) listener(structuredClone(message));
    },
  });

  /** There is one video for each unit. It has to be loaded before every showing, and ends after a second. */
  const videos: Record<string, Partial<WechatMinigame.RewardedVideoAd>> = {};
  const createRewardedVideoAd: StandIn['createRewardedVideoAd'] = ({ adUnitId }) => {
    if (!adUnitId) throw new Error('createRewardedVideoAd:fail no adUnitId');
    const closed = new Set<WechatMinigame.RewardedVideoAdOnCloseCallback>();
    let isLoaded = false;
    // A second call for the same unit returns the first video, together with its state and its
    // listeners. A listener that is added each time is therefore called several times at the end.
    videos[adUnitId] ??= {
      load: async () => {
        isLoaded = true;
      },
      show: async () => {
        if (!isLoaded) throw new Error('the video is not loaded');
        isLoaded = false;
        log('video', adUnitId);
        setTimeout(() => {
          // The player always watches to the end here, so a video that is closed early doesn't
          // occur.
          for (const listener of closed) listener({ isEnded: true });
        }, 1000);
      },
      onClose: (listener) => void closed.add(listener),
    };
    return videos[adUnitId];
  };
  /** Creates an invisible button over one of the game's own buttons. A tap on it returns `result`. */
  const createOverlay = (style: Partial<WechatMinigame.OptionStyle> = {}, result?: unknown) => {
    const overlay = document.createElement('div');
    const { left = 0, top = 0, width = 0, height = 0 } = style;
    overlay.style.cssText = `position:fixed;left:${left}px;top:${top}px;width:${width}px;height:${height}px`;
    document.body.append(overlay);
    return {
      overlay,
      onTap: (listener: (result: never) => void) =>
        overlay.addEventListener('click', () => {
          log('platform button', result);
          listener(result as never);
        }),
      show: async () => {
        overlay.hidden = false;
      },
      hide() {
        overlay.hidden = true;
      },
      destroy: () => overlay.remove(),
    };
  };
  /** Creates a banner, which is grey here. */
  const createBannerAd: StandIn['createBannerAd'] = ({ style }) => {
    const { overlay, show, hide, destroy } = createOverlay(style);
    overlay.style.backgroundColor = '#888c';
    // Starts hidden until the game calls `show`.
    hide();
    // `onLoad` calls its listener once, a moment after it was added. `onError` ignores its
    // listener, since banners never fail here.
    return { show, hide, destroy, onLoad: (listener) => void setTimeout(listener), onError() {} };
  };
  // A full address, as for a picture on the web. `urlOf` would refuse the path alone because of
  // its leading slash.
  const userInfo = { nickName: '微信昵称', avatarUrl: `${location.origin}/package/hall/art/face-02.png`, gender: 0 };

  const reportHide = () => emit(listeners.Hide, { errMsg: '' });
  const reportShow = () => emit(listeners.Show, { query: {}, scene: 1001, referrerInfo: { appId: '', extraData: {} } });
  /** Leaves the game for another page of the platform, from which the player returns after a moment. */
  const leaveFor = (page: string, ...details: unknown[]) => {
    log(page, ...details);
    // The game hears `Hide` before this function returns, and `Show` 300 ms later. The page itself
    // stays visible all the time.
    reportHide();
    setTimeout(reportShow, 300);
  };
  const share = ({ title, imageUrl, query }: WechatMinigame.ShareAppMessageOption) => {
    // The picture is only checked. A path that the platform can't read makes `urlOf` throw before
    // the game is left; a file that doesn't exist is just logged.
    if (imageUrl) void fetch(urlOf(imageUrl)).then(({ ok }) => ok || log('failed: no picture', imageUrl));
    leaveFor('share', title, imageUrl, query);
  };

  /** The platform's own menu, which lies over the game. A tap on it shares the game. */
  const menuPlace = { left: innerWidth - 97, right: innerWidth - 10, top: 8, bottom: 40, width: 87, height: 32 };
  const menu = document.createElement('div');
  menu.style.cssText =
    'position:fixed;z-index:1;right:10px;top:8px;width:85px;height:30px;border:1px solid #fff8;border-radius:16px;background:#0006;color:#fff;font:20px/28px sans-serif;text-align:center;letter-spacing:12px';
  menu.textContent = '⋯⊙';
  document.body.append(menu);

  const api: StandIn = {
    getOpenDataContext,
    setMessageToFriendQuery: () => true,
    setUserCloudStorage: (options) => answer(options, () => ({})),
    createRewardedVideoAd,
    createBannerAd,
    createUserInfoButton: ({ style }) => createOverlay(style, { userInfo, errMsg: 'getUserInfo:ok' }),
    createFeedbackButton: ({ style }) => createOverlay(style),
    createOpenSettingButton: ({ style }) => createOverlay(style),
    createCanvas,
    createImage,
    loadFont,
    encode: ({ data }) => new TextEncoder().encode(data).buffer,
    decode: ({ data }) => new TextDecoder().decode(data),
    getWindowInfo: () => ({
      windowWidth: innerWidth,
      windowHeight: innerHeight,
      screenWidth: innerWidth,
      screenHeight: innerHeight,
      pixelRatio: devicePixelRatio,
      safeArea: safeArea(),
    }),
    getMenuButtonBoundingClientRect: () => menuPlace,
    getDeviceInfo: () => ({ platform: os, brand: '', model: '', system: 'Android 14', benchmarkLevel: 30 }),
    getSystemInfo: (options) => answer(options, () => ({ benchmarkLevel: 30, platform: os })),
    showKeyboard: (options) => void showKeyboard(options),
    hideKeyboard: () => void hideKeyboard(),
    // The platform returns an empty string for unknown keys, where a browser returns null.
    getStorageSync: (key) => localStorage.getItem(key) ?? '',
    setStorageSync: (key, text) => localStorage.setItem(key, String(text)),
    removeStorageSync: (key) => localStorage.removeItem(key),
    getStorageInfoSync: () => ({ keys: Object.keys(localStorage), currentSize: 0, limitSize: 10_240 }),
    getFileSystemManager: () => ({ readFile: (options) => answer(options, () => readFile(options)) }),
    request: (options) => answer(options, () => request(options)),
    connectSocket,
    loadSubpackage: (options) => {
      const progressListeners = new Set<WechatMinigame.LoadSubpackageTaskOnProgressUpdateCallback>();
      answer(options, () =>
        loadSubpackage(options, (progress) => {
          for (const listener of progressListeners) listener(progress);
        }),
      );
      return { onProgressUpdate: (listener) => void progressListeners.add(listener) };
    },
    login: (options) => answer(options, () => ({ code: query.player ?? 'player' })),
    getLaunchOptionsSync: () => ({ query, scene: 1001 }),
    getNetworkType: (options) => answer(options, () => ({ networkType: 'wifi' as const })),
    getSetting: (options) => answer(options, () => ({ authSetting: {} })),
    // The player always refuses to share the location, so the game has to manage without it.
    getFuzzyLocation: (options) => answer(options, () => Promise.reject(new Error('getFuzzyLocation:fail auth deny'))),
    getClipboardData: (options) => answer(options, () => ({ data: '' })),
    setClipboardData: (options) => answer(options, () => ({})),
    getUpdateManager: () => ({ onUpdateReady() {}, applyUpdate() {} }),
    showModal: (options) => answer(options, () => ({ confirm: true })),
    restartMiniProgram: ({ path = '' }) => {
      // If the path has no question mark, `indexOf` returns -1 and the whole path is read as the
      // query: `room=5` and `?room=5` lead to the same start.
      const newQuery = new URLSearchParams(path.slice(path.indexOf('?') + 1));
      // These choose the player and the phone, so they stay the same.
      for (const name of ['player', 'os']) if (query[name]) newQuery.set(name, query[name]);
      location.replace(`/?${newQuery}`);
    },
    exitMiniProgram: () => void log('exit'),
    setKeepScreenOn: (options) => answer(options, () => ({})),
    showShareMenu: (options) => answer(options, () => ({})),
    updateShareMenu: (options) => answer(options, () => ({})),
    chooseMedia: (options) =>
      answer(options, () => ({ type: 'image', tempFiles: [{ tempFilePath: CHOSEN_PICTURE, size: 20_000 } as never] })),
    uploadFile: (options) => {
      answer(options, () => uploadFile(options));
      return {};
    },
    requestSubscribeMessage: (options) => {
      // Has to be read now, because `answer` runs its function later, when the touch is no longer
      // being reported.
      const isAllowed = isTouched;
      answer(options, () => {
        if (!isAllowed) throw new Error('requestSubscribeMessage:fail can only be invoked by user TAP gesture.');
        log('subscribed', ...options.tmplIds);
        // The player accepts everything: the templates `a` and `b` yield `{ a: 'accept', b:
        // 'accept' }`.
        return Object.fromEntries(options.tmplIds.map((id) => [id, 'accept']));
      });
    },
    openCustomerServiceConversation: (options) => {
      leaveFor('customer service', options);
      answer(options, () => ({ path: '', query: {} }));
    },
    onShareAppMessage: (listener) => {
      // The listener is asked at each tap, so the shared title and picture fit the current state
      // of the game. A new listener replaces the previous one.
      menu.onclick = () => share(listener());
    },
    onShareTimeline: () => {},
    setPreferredFramesPerSecond: () => {},
    shareAppMessage: share,
  };
  // Not compared with the typings, which leave out the arguments of an audio buffer's functions.
  Object.assign(api, { createWebAudioContext });
  // Adds a pair of functions for each entry of `listeners`, such as `onShow` and `offShow`. A
  // listener is only removed if the same function is passed again.
  for (const [name, receivers] of Object.entries(listeners)) {
    Object.assign(api, {
      [`on${name}`]: (listener: never) => void receivers.add(listener),
      [`off${name}`]: (listener: never) => void receivers.delete(listener),
    });
  }
  addEventListener('resize', () =>
    emit(listeners.WindowResize, { windowWidth: innerWidth, windowHeight: innerHeight }),
  );
  // Switching to another tab of the browser also counts as leaving the game.
  document.addEventListener('visibilitychange', () => (document.hidden ? reportHide() : reportShow()));

  const missing = new Set();
  const wx = new Proxy(api, {
    get(target, name) {
      // Names each absent function once in the log; the game then gets undefined. Symbols are left
      // out, since the language itself looks them up.
      if (!(name in target) && typeof name === 'string' && !missing.has(name)) {
        missing.add(name);
        log('not offered:', name);
      }
      return Reflect.get(target, name);
    },
  });

  // ---- scripts

  /** Developer builds add objects for tests to it, which a page of the browser has among its global names. */
  const GameGlobal = new Proxy(
    {},
    {
      set: (target, name, value) => {
        // Stored twice, so that tests find the value among the page's global names and the game
        // finds it in `GameGlobal`. Reading from `GameGlobal` doesn't reveal the browser's own
        // global names.
        Reflect.set(globalThis, name, value);
        return Reflect.set(target, name, value);
      },
    },
  );
  /** Runs a script of the package, which the server has put into a function. */
  type Script = (wx: StandIn, GameGlobal: object, scope: object) => void;
  Object.assign(globalThis, {
    runScript: (script: Script) => script(wx, GameGlobal, {}),
    // The friends' script gets its own small set of functions and an empty global object, so it
    // can reach the game only through messages, touches and the shared canvas.
    runFriendsScript: (script: Script) => script(friendsApi, {}, {}),
  });

  const browserNames = new Set();
  // Follows the prototypes as well, because functions such as `addEventListener` aren't properties
  // of the window itself but inherited.
  for (let scope = globalThis; scope; scope = Object.getPrototypeOf(scope))
    for (const name of Object.getOwnPropertyNames(scope)) browserNames.add(name);
  // Nothing of the package runs before the server has answered this request.
  void fetch('/hide', { method: 'POST', body: [...browserNames].join(' ') }).then(async () => {
    await download(config.sizes.main!);
    // Runs before the game, so that its listeners can be in place when the game posts its first
    // message. If the main package can't be downloaded, neither script starts.
    await run('friends/index.js');
    await run('game.js');
  });
})();
