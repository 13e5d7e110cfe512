import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { LoadingController } from '@ionic/angular';
import { LoadingService } from './loading.service';
import { PagesService } from './pages.service';

const openOverlays = new Set<{ message: string; cssClass: string }>();
const texts = () => [...openOverlays].map(({ message }) => message);
let loading: LoadingService;

beforeEach(() => {
  const create = async (options: { message: string; cssClass: string }) => {
    const overlay = {
      ...options,
      present: async () => openOverlays.add(overlay),
      dismiss: async () => openOverlays.delete(overlay),
    };
    return overlay;
  };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: LoadingController, useValue: { create } },
    ],
  });
  loading = TestBed.inject(LoadingService);
});

it('The loading indicator shows the text of the latest task, and closes if the work fails', async () => {
  const work = loading.during('Enviando...', async () => {
    await loading.during('Descargando...', async () => expect(texts()).toEqual(['Descargando...']));
    expect(texts()).toEqual(['Enviando...']);
    throw new Error('No');
  });
  await expect(work).rejects.toThrow('No');
  expect(texts()).toEqual([]);
});

it('The loading indicator covers only the page on which the user has started the work, even during later steps', async () => {
  const router = TestBed.inject(Router);
  const answers: (() => void)[] = [];
  const answer = () => new Promise<void>((resolve) => answers.push(resolve));
  await router.navigateByUrl('/visita');
  const work = TestBed.inject(PagesService).startWork(async () => {
    await loading.during('Guardando…', answer);
    await loading.during('Enviando…', answer);
  });
  await vi.waitFor(() => expect(texts()).toEqual(['Guardando…']));
  await router.navigateByUrl('/agenda');
  await vi.waitFor(() => expect(texts()).toEqual([]));
  answers[0]();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  expect(texts()).toEqual([]);
  await router.navigateByUrl('/visita');
  await vi.waitFor(() => expect(texts()).toEqual(['Enviando…']));
  answers[1]();
  await work;
  expect(texts()).toEqual([]);
});

it('The loading indicator appears without delay if another one was visible immediately before', async () => {
  const now = vi.spyOn(performance, 'now');
  const classAt = (time: number, end: number) => {
    now.mockReturnValue(time);
    return loading.during('Descargando...', async () => {
      now.mockReturnValue(end);
      return [...openOverlays][0].cssClass;
    });
  };
  expect(await classAt(1000, 1100)).toBe('');
  expect(await classAt(1110, 1200)).toBe('');
  expect(await classAt(1210, 1220)).toBe('at-once');
  expect(await classAt(1500, 1900)).toBe('');
  now.mockRestore();
});

it.each([
  ['before the indicator appears', () => Promise.resolve()],
  [
    'while the indicator is visible',
    () => vi.waitFor(() => expect(texts()).toEqual(['Descargando...'])),
  ],
])(
  'The loading indicator does not stay open after the user has left the page (%s)',
  async (_, moment) => {
    const page = new AbortController();
    const work = loading.during('Descargando...', () => new Promise(() => undefined), page.signal);
    await moment();
    page.abort(new Error('Left'));
    await expect(work).rejects.toThrow('Left');
    expect(texts()).toEqual([]);
  },
);
