const canScroll = (element: Element) =>
  element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY);

/** In a wide window, the mouse may be next to the page. Its wheel scrolls the page from there, too. */
export function scrollPageFromMargins() {
  const scroll = ({ target, deltaY, ctrlKey }: WheelEvent) => {
    const isBeside = target instanceof Element && target.querySelector('[role="main"]');
    // With Ctrl the wheel changes the browser's zoom.
    if (!isBeside || ctrlKey) return;
    let part = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    while (part && !canScroll(part)) part = part.parentElement;
    part?.scrollBy(0, deltaY);
  };
  document.addEventListener('wheel', scroll, { passive: true });
}
