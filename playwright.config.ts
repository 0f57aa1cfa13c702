import { defineConfig, devices } from '@playwright/test'
import { findChromium } from './scripts/find_chromium.ts'

const port = Number(process.env.JOURNEY_PORT ?? 4179)

/** Travellers, journeys and agency are in India: all of them call the same day today. */
const timezoneId = 'Asia/Kolkata'
process.env.TZ = timezoneId

const viewport = process.env.SMALL_PHONE ? { width: 360, height: 640 } : { width: 390, height: 844 }

/** Journeys run on the production build, on a phone's screen, with the stand-in agency beside it. */
export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 4,
  forbidOnly: Boolean(process.env.CI),
  // The list of results names a journey that needed its second try.
  retries: 1,
  reporter: [['list']],
  // A limit for a journey that fails, not for a busy machine.
  timeout: 120_000,
  expect: { timeout: 10_000 },
  use: {
    actionTimeout: 30_000,
    baseURL: `http://localhost:${port}`,
    viewport,
    // Some controls behave in another way on phones.
    userAgent: devices['Pixel 7'].userAgent,
    hasTouch: true,
    isMobile: true,
    locale: 'en-IN',
    timezoneId,
    screenshot: 'only-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: {
    command: `npx vite build --mode test --logLevel error && npx vite preview --mode test --port ${port} --strictPort --bypass-lock`,
    url: `http://localhost:${port}`,
    timeout: 300_000,
  },
})
