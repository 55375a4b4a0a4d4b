/** Not needed on a phone, where lists render more rows during a scroll. */
export const renderListsWhileScrolling = () => {};
