import { signal } from '@angular/core';
import { RenderedRows } from './rendered-rows';

it('Long lists: rows stay rendered after a refresh of the list, but not after a change of its filter', () => {
  const filter = signal({ name: '' });
  const list = signal(Array.from({ length: 200 }, (_, index) => index));
  const renderedRows = new RenderedRows(list, { source: filter });
  const unfilteredRows = new RenderedRows(list);
  for (const rows of [renderedRows, unfilteredRows]) rows.showMore();

  list.update((rows) => rows.slice(1));
  filter.set({ name: '' });
  expect(renderedRows.rows()).toHaveLength(100);
  expect(unfilteredRows.rows()).toHaveLength(100);
  filter.set({ name: 'bar' });
  expect(renderedRows.rows()).toHaveLength(50);
});
