import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { NavController } from '@ionic/angular';
import { ScreensService } from './screens.service';

it('ScreensService goes back only once if the user taps twice, and not at all if the user has already left the page', async () => {
  const back = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      { provide: NavController, useValue: { back } },
    ],
  });
  const router = TestBed.inject(Router);
  const screens = TestBed.inject(ScreensService);
  await router.navigateByUrl('/sos');
  const firstCall = screens.goBackFrom('/sos');
  void screens.goBackFrom('/sos');
  expect(back).toHaveBeenCalledOnce();

  await router.navigateByUrl('/agenda');
  await firstCall;
  await screens.goBackFrom('/sos');
  expect(back).toHaveBeenCalledOnce();

  vi.useFakeTimers();
  void screens.goBackFrom('/agenda');
  await vi.advanceTimersByTimeAsync(2000);
  void screens.goBackFrom('/agenda');
  expect(back).toHaveBeenCalledTimes(3);
  vi.useRealTimers();
});
