import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { LoadingController } from '@ionic/angular';
import { LoadingService, untilEnd } from './loading.service';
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

describe('Download with `whileReading`', () => {
  const read = (abortSignal?: AbortSignal) => {
    let respond!: (response: string) => void;
    const response = new Promise<string>((resolve) => (respond = resolve));
    const result = loading.whileReading('Descargando...', () => response, abortSignal);
    return { result, respond };
  };
  const indicator = () => loading.readingIndicator()?.message;

  it('leaves the screen uncovered until the response arrives', async () => {
    const { result, respond } = read();
    expect([indicator(), texts()]).toEqual(['Descargando...', []]);
    respond('Datos');
    expect([await result, indicator()]).toEqual(['Datos', undefined]);
  });

  it.each<[place: string, leave: () => unknown]>([
    ['page', () => TestBed.inject(Router).navigateByUrl('/agenda')],
    ['tab', () => loading.leaveTab()],
  ])('ignores the response after the user has left the %s', async (_, leave) => {
    const pages = TestBed.inject(PagesService);
    let isObsolete: boolean | undefined;
    const result = pages.startWork(() =>
      loading.whileReading('Descargando...', async () => {
        await vi.waitFor(() => expect(indicator()).toBeUndefined());
        isObsolete = pages.isObsolete;
      }),
    );
    await leave();
    expect(await result).toBeUndefined();
    await vi.waitFor(() => expect(isObsolete).toBe(true));
  });

  it('belongs to a dialog that is just opening, and ends when the user closes the dialog', async () => {
    const dialog = document.createElement('ion-modal');
    const app = document.createElement('ion-app');
    app.append(dialog);
    document.body.append(app);
    const { result } = read();
    expect(loading.readingIndicator()).toMatchObject({ isInDialog: true });
    dialog.dispatchEvent(new CustomEvent('ionModalWillDismiss', { bubbles: true }));
    expect([await result, indicator()]).toEqual([undefined, undefined]);
    app.remove();
  });

  it('ends with the signal of the page that needs the data, not when another page covers it', async () => {
    const page = new AbortController();
    const [kept, aborted] = [read(untilEnd), read(page.signal)];
    await TestBed.inject(Router).navigateByUrl('/agenda');
    page.abort();
    kept.respond('Datos');
    expect(await Promise.all([kept.result, aborted.result])).toEqual(['Datos', undefined]);
  });

  it('covers the screen if the data is needed for a save, which continues on every page', async () => {
    let respond!: (response: string) => void;
    const save = TestBed.inject(PagesService).startWork(() =>
      loading.during('Guardando…', () =>
        loading.whileReading('Comprobando…', () => new Promise((resolve) => (respond = resolve))),
      ),
    );
    await vi.waitFor(() => expect(texts()).toEqual(['Comprobando…']));
    await TestBed.inject(Router).navigateByUrl('/agenda');
    respond('Datos');
    expect(await save).toBe('Datos');
  });
});

it('A check covers the screen for five seconds. Then the user can leave the page', async () => {
  vi.useFakeTimers();
  const check = loading.whileChecking('Comprobando…', () => new Promise(() => undefined));
  await vi.advanceTimersByTimeAsync(4900);
  expect([texts(), loading.readingIndicator()]).toEqual([['Comprobando…'], undefined]);
  await vi.advanceTimersByTimeAsync(200);
  expect([texts(), loading.readingIndicator()?.message]).toEqual([[], 'Comprobando…']);
  vi.useRealTimers();
  await TestBed.inject(Router).navigateByUrl('/agenda');
  expect(await check).toBeUndefined();
});
