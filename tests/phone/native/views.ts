/** A view in React Native's renderer. Every change makes a copy. All copies of a view share one `family`. */
export interface View {
  tag: number;
  name: string;
  // biome-ignore lint/suspicious/noExplicitAny: each kind of view has props of its own
  props: Record<string, any>;
  children: View[];
  /** React's handle for this view. React receives the view's events through it. */
  instance: unknown;
  family: object;
}

const SCREEN = { x: 0, y: 0, width: 393, height: 852 };
const INSETS = { top: 32, right: 0, bottom: 24, left: 0 };
/** The screen's size, as the phone's native modules report it. */
export const WINDOW = { width: 1081, height: 2343, scale: 2.75, fontScale: 1, densityDpi: 440 };
export const SAFE_AREA = { insets: INSETS, frame: SCREEN };

/** What the map shows until it is moved. */
export const MAP_VIEW = {
  center: [-3.1, 54.46],
  zoom: 12,
  bearing: 0,
  pitch: 0,
  bounds: [-3.14, 54.42, -3.06, 54.5],
};

const MAP_EVENTS: [string, object][] = [
  ['topDidFinishLoadingStyle', {}],
  ['topRegionDidChange', { ...MAP_VIEW, animated: false, userInteraction: false }],
  ['topDidFinishRenderingMapFully', {}],
];

/** Events that some views send once they are on the screen. */
const FIRST_EVENTS: Record<string, [string, object][]> = {
  RNCSafeAreaProvider: [['topInsetsChange', SAFE_AREA]],
  RCTModalHostView: [['topShow', {}]],
  MLRNMapView: MAP_EVENTS,
  MLRNAndroidTextureMapView: MAP_EVENTS,
};

type Tell = (instance: unknown, event: string, detail: object) => void;

const textOf = ({ name, props, children }: View): string =>
  name === 'RCTRawText' ? props.text : children.map(textOf).join('');

/** The views that the user can see: none from inactive tabs, and only the top screen of a stack. */
function* inSight(views: readonly View[]): Generator<View> {
  for (const view of views) {
    const { display, importantForAccessibility, visible } = view.props;
    if (display === 'none' || importantForAccessibility === 'no-hide-descendants' || visible === false)
      continue;
    yield view;
    yield* inSight(view.name === 'RNSScreenStack' ? view.children.slice(-1) : view.children);
  }
}

/** All modals, even those of hidden tabs. The second value tells whether a page covers the modal's screen. */
function* modalsIn(views: readonly View[], isCovered = false): Generator<[View, boolean]> {
  for (const view of views) {
    const { name, children } = view;
    if (name === 'RCTModalHostView') yield [view, isCovered];
    const below = name === 'RNSScreenStack' ? children.slice(0, -1) : [];
    yield* modalsIn(below, true);
    yield* modalsIn(children.slice(below.length), isCovered);
  }
}

/**
 * Plays the native half of React Native's renderer. It doesn't calculate a layout: each view fills the
 * screen, one below the other. That is enough for lists to render their first rows.
 */
export function createViews(onDrawn: () => void) {
  let tell: Tell = () => {};
  let shown: View[] = [];
  let finger = 0;
  const known = new WeakSet<View>();
  /** The families on screen, with their map style. A map with a new style sends its first events again. */
  const styles = new WeakMap<object, unknown>();
  /** Each modal has a window of its own. The keys are the modals' families. */
  const windows = new WeakMap<object, { isOpen: boolean; props: object }>();

  const copy = (view: View, props: object | null, children: View[]): View => ({
    ...view,
    props: props ? { ...view.props, ...props } : view.props,
    children: [...children],
  });

  const say = ({ instance, tag }: View, event: string, detail: object = {}) =>
    tell(instance, event, { target: tag, ...detail });

  function appear(view: View, place: number) {
    // An unchanged view is still the same object, and so is everything in it.
    if (known.has(view)) return;
    known.add(view);
    view.children.forEach(appear);
    const { mapStyle } = view.props;
    if (styles.has(view.family) && styles.get(view.family) === mapStyle) return;
    styles.set(view.family, mapStyle);
    if (view.props.onLayout) say(view, 'topLayout', { layout: { ...SCREEN, y: place * SCREEN.height } });
    for (const [event, detail] of FIRST_EVENTS[view.name] ?? []) say(view, event, detail);
  }

  /** Android closes a modal's window when a page covers the screen. It opens one when the properties change. */
  function updateWindows() {
    for (const [{ family, props }, isCovered] of modalsIn(shown)) {
      const before = windows.get(family);
      const isOpen = before?.props !== props || (before.isOpen && !isCovered);
      windows.set(family, { isOpen, props });
    }
  }

  const renderer = {
    createNode: (tag: number, name: string, _: number, props: object, instance: unknown): View => ({
      tag,
      name,
      props: { ...props },
      children: [],
      instance,
      family: {},
    }),
    cloneNode: (view: View) => copy(view, null, view.children),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, null, children),
    cloneNodeWithNewProps: (view: View, props: object) => copy(view, props, view.children),
    /** React may leave out the children. */
    cloneNodeWithNewChildrenAndProps: (view: View, ...rest: [View[], object] | [object]) =>
      rest.length === 2 ? copy(view, rest[1], rest[0]) : copy(view, rest[0], []),
    createChildSet: (): View[] => [],
    appendChild(view: View, child: View) {
      view.children.push(child);
      return view;
    },
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    completeRoot(_: number, set: View[]) {
      shown = set;
      updateWindows();
      onDrawn();
      setTimeout(() => shown.forEach(appear), 0);
    },
    registerEventHandler(handler: Tell) {
      tell = handler;
    },
    dispatchCommand() {},
    setIsJSResponder() {},
  };

  const labelOf = (view: View): string =>
    (view.props.accessibilityLabel ?? '') ||
    [...inSight(view.children)]
      .filter(({ name }) => name === 'RCTText')
      .map(textOf)
      .join(' ');

  return {
    renderer,
    /** All texts on the screen, from top to bottom. */
    texts: () =>
      [...inSight(shown)]
        .filter(({ name }) => name === 'RCTText')
        .map(textOf)
        .filter((text) => text.trim()),
    /** The views that the user can press, with the label that screen readers say. */
    buttons: () =>
      [...inSight(shown)]
        .filter(({ props }) => props.accessible && props.onClick && !props.accessibilityState?.disabled)
        .map((view) => ({ label: labelOf(view), view })),
    /** The finger moves on before each press, unless it is the second tap of a double tap. */
    press(view: View, isSecondTap = false) {
      if (!isSecondTap) finger += 100;
      const timestamp = performance.now();
      const touch = { identifier: 0, pageX: 0, pageY: finger, target: view.tag, timestamp };
      say(view, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
      say(view, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
    },
    /** Sends an event that only native views can send, such as a press on a marker of the map. */
    say,
    find: (name: string) => [...inSight(shown)].filter((view) => view.name === name),
    /** The modals that Android shows, also those of hidden tabs. */
    modals: () =>
      [...modalsIn(shown)].map(([view]) => view).filter(({ family }) => windows.get(family)?.isOpen),
  };
}
