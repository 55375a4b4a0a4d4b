import type { Page } from 'playwright-core';

const LARGE_TEXT = 1.5;

/** Enlarges the screen's texts, like a larger font size on a phone. Texts in pictures keep their size. */
export async function enlargeText(page: Page) {
  await page.evaluate(async (by) => {
    const hasText = (element: Element) =>
      [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE && node.textContent?.trim());
    const texts = [...document.querySelectorAll<HTMLElement>('#root *, [role="dialog"] *')].filter(
      (element) =>
        (hasText(element) || element.matches('input, textarea')) && !element.closest('[role="img"]'),
    );
    const sizes = texts.map((element) => {
      const { fontSize, lineHeight } = getComputedStyle(element);
      return { element, fontSize: Number.parseFloat(fontSize), lineHeight: Number.parseFloat(lineHeight) };
    });
    for (const { element, fontSize, lineHeight } of sizes) {
      element.style.fontSize = `${fontSize * by}px`;
      if (lineHeight) element.style.lineHeight = `${lineHeight * by}px`;
    }
    // Some texts shrink to fit their line, one frame later.
    for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
  }, LARGE_TEXT);
}

/** The texts that are cut off by the edge of the screen or by a box that can't scroll. */
export const findCutOffTexts = (page: Page, within = ':is(#root, [role="dialog"])'): Promise<string[]> =>
  page.evaluate(
    (place) =>
      [...document.querySelectorAll<HTMLElement>(`${place} *`)]
        .filter((element) => [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE))
        .filter((element) => {
          const { left, right, width } = element.getBoundingClientRect();
          return (
            width > 0 && (left < 0 || right > innerWidth + 1 || element.scrollWidth > element.clientWidth + 1)
          );
        })
        .map((element) => element.textContent ?? ''),
    within,
  );

interface Place {
  x: number;
  y: number;
}

const STEPS = 9;

/** Moves a finger over the screen. */
export async function swipe(page: Page, from: Place, to: Place) {
  const phone = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Place[]) =>
    phone.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', from);
  for (let step = 1; step <= STEPS; step++) {
    const at = (start: number, end: number) => start + ((end - start) * step) / STEPS;
    await touch('touchMove', { x: at(from.x, to.x), y: at(from.y, to.y) });
  }
  await touch('touchEnd');
}

/** Pulls a list down to refresh it. */
export const pullToRefresh = (page: Page) => swipe(page, { x: 200, y: 300 }, { x: 200, y: 480 });
