import { expect, test } from 'vitest';
import { connectPorts } from '../host/ports';
import { BaseData } from './BaseData';
import { BaseObservable, observable } from './observable';
import { Router } from './Router';

class Cell extends BaseData {
  item = 'seed';
  grid: Cell | string | undefined;
}

test('calls observers when the property changes, and the first observer also with the current value', () => {
  const cell = new Cell();
  const heard: unknown[] = [];
  const first = (value: string, former?: string) => heard.push(['first', value, former]);
  const second = (value: string, former?: string) => heard.push(['second', value, former]);
  cell.observeOn('item', first);
  // `item` already has an observer, so `second` is not called with the current value.
  cell.observeOn('item', second);
  // Adding the same function again only replaces its target, so `first` is still called once per
  // change.
  cell.observeOn('item', first);
  expect(heard.splice(0)).toEqual([['first', 'seed', undefined]]);
  // Neither write may be heard: the first does not change the value, the second goes to another
  // instance.
  cell.item = 'seed';
  new Cell().item = 'leaf';
  expect(heard).toEqual([]);
  cell.item = 'leaf';
  expect(heard.splice(0)).toEqual([
    ['first', 'leaf', 'seed'],
    ['second', 'leaf', 'seed'],
  ]);
  cell.observeOff('item', first);
  cell.item = 'tree';
  expect(heard).toEqual([['second', 'tree', 'leaf']]);
});

test('observes a property of an inner record by its path', () => {
  const outer = new Cell();
  const inner = new Cell();
  const heard: string[] = [];
  const hear = (value: string) => heard.push(value);
  outer.grid = 'no record';
  // `grid` holds a string here, so the path leads to no record and nothing is added. That is why
  // `observeOn` is repeated once `inner` is in place.
  outer.observeOn('grid.item', hear);
  outer.grid = inner;
  outer.observeOn('grid.item', hear);
  inner.item = 'leaf';
  outer.observeOff('grid.item', hear);
  inner.item = 'tree';
  expect(heard).toEqual(['seed', 'leaf']);
});

test('shares an observable property between all instances, and emits every written value', () => {
  class Purse extends BaseObservable {
    @observable(5) declare coins: number;
  }
  const [mine, yours] = [new Purse(), new Purse()];
  const heard: number[] = [];
  mine.getObservable<number>('coins').subscribe((coins) => heard.push(coins));
  yours.coins = 6;
  yours.coins = 6;
  expect(mine.coins).toBe(6);
  expect(heard).toEqual([6, 6]);
  // `toThrow` with a string checks that the error message contains it.
  expect(() => mine.getObservable('gems')).toThrow('@observable');
});

test('sends the start options to the first matching route', () => {
  connectPorts({ log: () => undefined });
  const routed: unknown[] = [];
  Router.registerRouteHandler('dramabind', (data) => routed.push(data));
  Router.registerRouteHandler('?dramabind', () => routed.push('never'));
  Router.route('from=feed&dramabind=7', 'options');
  // Without `dramabind` in the query, no handler runs, so the list keeps its single entry.
  Router.route('from=feed');
  expect(routed).toEqual(['options']);
});
